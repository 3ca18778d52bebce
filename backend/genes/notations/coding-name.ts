import { reverseComplement } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import { HttpError } from '../../http/http-error.ts';
import { BUILT_IN } from '../data-sets.ts';
import { findGene } from '../gene-lookup.ts';
import { codingLength, genomicPosition, placeInTranscript } from '../transcript-model.ts';
import { isOutsideId, isTranscriptName, transcriptNamed, firstTranscriptOf, type Transcript } from '../transcripts.ts';
import { isProteinName, type Named } from './read-notation.ts';

/** What to do about a name that only annotated files have. */
export const FOUND_IN_FILES = 'Such a name is found while an annotated VCF that has it is open.';

/** "c.524G>A" for a substitution in a coding exon, and else undefined. */
export function codingNameOf(transcript: Transcript, { pos, ref, alt }: GenomicVariant): string | undefined {
  const place = placeInTranscript(transcript, pos);
  if (place?.region !== 'coding' || !/^[ACGT]>[ACGT]$/.test(`${ref}>${alt}`)) return undefined;
  return `c.${place.codingPosition}${onStrand(transcript, ref)}>${onStrand(transcript, alt)}`;
}

/** In hg38. A gene stands for its canonical transcript, and the note says so. */
export async function variantOfName(name: Named): Promise<{ variant: GenomicVariant; note?: string }> {
  const { sequence, substitution } = name;
  if (isProteinName(name) && isOutsideId(sequence)) throw unknownSequence('protein', sequence);
  if (!sequence) throw new HttpError(404, 'Name the gene too, as in "PAH c.1222C>T".');
  const transcript = await transcriptFor(sequence);
  if (!substitution) {
    throw new HttpError(
      501,
      'No open file has this name, and of such names only a substitution in a coding exon can be converted without one, as in "PAH c.1222C>T". Enter the position in the genome.',
    );
  }
  const { codingPosition, ref, alt } = substitution;
  const pos = genomicPosition(transcript, codingPosition);
  if (pos === undefined) {
    throw new HttpError(
      404,
      `${transcript.name} has no c.${codingPosition}: it has ${codingLength(transcript)} coding bases.`,
    );
  }
  const variant = { chr: transcript.chr, pos, ref: onStrand(transcript, ref), alt: onStrand(transcript, alt) };
  if (isOutsideId(sequence)) return { variant };
  return {
    variant,
    note: `Counted along ${transcript.name}, the gene's first transcript. A report that counts along another one can mean another position.`,
  };
}

function unknownSequence(kind: 'protein' | 'transcript', name: string): HttpError {
  return new HttpError(501, `The ${kind} ${name} is not part of this installation. ${FOUND_IN_FILES}`);
}

async function transcriptFor(name: string): Promise<Transcript> {
  const named = await transcriptNamed(name);
  if (named?.match === 'exact') return named.transcript;
  if (isOutsideId(name)) throw unknownSequence('transcript', name);
  const gene = await findGene(name).catch((error: unknown) => {
    throw isTranscriptName(name) ? unknownSequence('transcript', name) : error;
  });
  const first = await firstTranscriptOf(gene);
  if (!first) throw new HttpError(501, `No transcript of ${gene.symbol} is installed. ${BUILT_IN.transcripts.note}`);
  return first;
}

export function onStrand({ strand }: Transcript, bases: string): string {
  return strand === '+' ? bases : reverseComplement(bases);
}
