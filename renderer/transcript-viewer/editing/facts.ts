// What the information popup says of a base, a residue or a feature.
import type { UniprotFeature } from '#shared/transcript-structure';
import type { AlignedColumn, AminoAcidSegment, MutationEffectEngine, ViewTrack } from '../mutation-effect-engine.ts';

/**
 * The facts are listed in the order in which they are shown.
 */
export interface Facts {
  title: string;
  facts: { name: string; value: string | number }[];
}

/**
 * The one member of the union that has residues, so its segments can be read without a further
 * check.
 */
type ResidueTrack = Extract<ViewTrack, { type: 'aminoacid' }>;

export function baseFacts(engine: MutationEffectEngine, { alignedIndex, genomicPos }: AlignedColumn): Facts {
  // Without details the region and both positions are left out. With details but no transcript
  // index, the transcript position reads "N/A".
  const details = engine.getRegionDetails(alignedIndex, 'wild');
  return factsOf('Reference Sequence', {
    Pos: genomicPos ?? 'Ins',
    Region: details?.label,
    'Transcript Pos': details && (details.transcriptIndex ?? 'N/A'),
    'CDS Pos': details?.cdsIndex,
  });
}

/**
 * The segment must be the very object from the track, because its number is found by identity: the
 * first is #1, while a copy would come out as #0.
 */
export function residueFacts(
  engine: MutationEffectEngine,
  { alignedIndex }: AlignedColumn,
  { segments, source }: ResidueTrack,
  segment: AminoAcidSegment,
): Facts {
  const details = engine.getRegionDetails(alignedIndex, source);
  return factsOf('Protein Detail', {
    AA: segment.aa,
    Pos: `#${segments.indexOf(segment) + 1}`,
    Frame: segment.frame,
    Region: details?.label,
    Rank: details && `${details.type} ${details.rank}`,
  });
}

export function featureFacts({ type, description, id, beginPosition, endPosition, position }: UniprotFeature): Facts {
  const [begin, end] = [beginPosition ?? position, endPosition ?? position];
  // Residues 5 to 8 read "AA 5–8". A feature with a single position, or with equal ends, reads "AA
  // 12".
  const range = end === undefined || end === begin ? begin : `${begin}–${end}`;
  return factsOf('UniProt Feature', {
    Type: type,
    Description: description,
    Position: begin === undefined ? undefined : `AA ${range}`,
    ID: id,
  });
}

function factsOf(title: string, facts: Record<string, string | number | undefined>): Facts {
  // Only undefined and empty values are dropped. A plain test for truth would also lose a frame of
  // 0.
  const known = Object.entries(facts).flatMap(([name, value]) =>
    value === undefined || value === '' ? [] : { name, value },
  );
  return { title, facts: known };
}
