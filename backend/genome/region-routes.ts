/*
 * Answers the requests of the genome viewers: bases, transcripts, protein features, ClinVar
 * entries, and the variants, carriers and frequencies in the caller's open files. Tracks take a
 * range, while the summaries of one position turn it into a range of one base and then read the
 * same way. Answers from files first choose the files that could know, refuse with 501 when none
 * is complete, read the region and add a note on what is left out. An empty result therefore means
 * that nothing was found, not that nothing could be looked up.
 */
import {
  getCbioportalPositionSummary,
  getClinvarPositionSummary,
  getCnvRegionData,
  getFrequencyPositionSummary,
  getKnownRegions,
  getOverlappingClinvarSv,
  getOverlappingTranscripts,
  getPathogenicRegions,
  getSamplesPositionSummary,
  getSeenVariants,
  getSequence,
  getTranscriptDetails,
} from '#shared/api/genome';
import type { ColumnSemantic, GenomeVersion } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import type { FileImport } from '../files/imports/file-import.ts';
import type { Imports } from '../files/imports/imports.ts';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { clinvarIn } from '../genes/clinvar.ts';
import { BUILT_IN, missingNote, notInstalled, TRACK_NOTES } from '../genes/data-sets.ts';
import { proteinFeaturesOf } from '../genes/protein-features.ts';
import { holds, lengthOf } from '../genes/span-index.ts';
import {
  findTranscript,
  firstTranscriptOf,
  genesWithoutTranscripts,
  mainTranscriptsIn,
  transcriptsIn,
} from '../genes/transcripts.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { sampleFiles } from '../samples/open-sample-files.ts';
import type { Samples } from '../samples/samples.ts';
import { pathogenicRegion, vcvEntry } from './clinvar-marks.ts';
import { DESCRIBING_ROLES, frequencyEntries, knownRegions, samplesEntries, seenVariants } from './file-marks.ts';
import { columnWithRole, hg38Files, variantsInRegion } from './file-variants.ts';
import { hasSamples, reservations, samplesNote } from './files-note.ts';
import { requireHg38 } from './require-hg38.ts';
import { proteinDomain, proteinOf, transcriptRegion } from './transcript-regions.ts';

/** The widest window whose bases are read, as letters or for residues. */
const MOST_BASES = 1_000_000;

export function regionRoutes(browserData: BrowserData, imports: Imports, samples: Samples): Route[] {
  // Without a caller there are no files, so these requests end in the usual 501 and need no check
  // of their own.
  const filesOf = (caller: Caller | undefined) => (caller ? imports.readableBy(caller) : []);

  /** Refuses when no file could answer: an empty track would read as "nobody carries one". */
  function genotypedFilesOf(caller: Caller | undefined) {
    const counted = sampleFiles(imports, samples, caller);
    const files = [...counted.keys()].filter(hasSamples);
    // One complete file is enough to answer. Files that are still unread are then mentioned by
    // `samplesNote`.
    if (hg38Files(files).complete.length === 0) {
      throw new HttpError(501, 'No fully loaded hg38 file with samples is open.');
    }
    // Lets one sample name count once within a case and again in another. The value may be
    // undefined, so users of the map must allow for that.
    const caseOf = new Map(files.map((file) => [file, counted.get(file)?.publicId]));
    return { files, caseOf };
  }

  return [
    route(getSequence, 'anyone', async ({ query }) => {
      // Checked before the sequence is touched, so that too wide a request costs no reading.
      if (lengthOf(query) > MOST_BASES) throw new HttpError(400, 'At most 1,000,000 bases are read at a time.');
      // Without an installed sequence this request fails, whereas the transcripts below use
      // `sequenceIfUsable` and merely lose their residues.
      const sequence = await browserData.sequence();
      // A range that ends before position 1, or before its own start, has no bases and is not
      // passed on to the reader.
      const bases = query.end < Math.max(query.start, 1) ? '' : await sequence.bases(query);
      // Positions count from 1, but a viewer may ask from 0. The N fills that place so that the
      // first letter still belongs to `start`: 0 to 4 gives five letters, and 0 to 0 gives "N".
      return { sequence: query.start === 0 && query.end >= 0 ? `N${bases}` : bases };
    }),

    route(getOverlappingTranscripts, 'anyone', async ({ query }) => {
      // Residues need the bases of each transcript, so a window over the limit comes without them
      // and is not refused.
      const needsResidues = !query.dontReturnAaSequence && lengthOf(query) <= MOST_BASES;
      const sequence = needsResidues ? await browserData.sequenceIfUsable() : undefined;
      const transcripts = await (query.onlyManeAndCanonical ? mainTranscriptsIn : transcriptsIn)(query);
      // Without a sequence the protein is undefined, and the regions are drawn without letters.
      const regions = await Promise.all(
        transcripts.map(async (one) => transcriptRegion(one, sequence && (await proteinOf(one, sequence)))),
      );
      const source = query.onlyManeAndCanonical ? TRACK_NOTES.mane : TRACK_NOTES.transcripts;
      return { regions, note: (await lackingGenes(query)) + source };
    }),

    route(getTranscriptDetails, 'anyone', async ({ query }) => {
      requireHg38(query.genome);
      const transcript = await findTranscript(query.transcript);
      const features = await proteinFeaturesOf(transcript.name);
      // A feature with no piece in the coding parts has nothing to draw.
      const domains = features.map((one) => proteinDomain(transcript, one)).filter(({ ntStart }) => ntStart.length > 0);
      // The transcript found can have another name than the one asked for. The note then says
      // whose features these are.
      const counted = transcript.name === query.transcript ? '' : `those of ${transcript.name}; `;
      // Features are tied to the first transcript of a gene. For the others the note names that
      // one, and this takes precedence over `counted`.
      const first = transcript.isFirst ? undefined : await firstTranscriptOf(transcript.gene);
      return { domains, note: first ? `known only for ${first.name}` : counted + TRACK_NOTES.proteinFeatures };
    }),

    route(getPathogenicRegions, 'anyone', async ({ query }) => ({
      regions: (await clinvarBeginningIn(query)).map(pathogenicRegion),
      note: TRACK_NOTES.clinvar,
    })),
    route(getClinvarPositionSummary, 'anyone', async ({ query }) => ({
      vcvs: (await clinvarBeginningIn(baseAt(query))).map(vcvEntry),
      note: BUILT_IN.clinvar.note,
    })),

    route(getKnownRegions, 'anyone', async ({ caller, query, signal }) => {
      const { rows, note } = await withFrequencies(filesOf(caller), query, ['FUNCTIONAL_CLASS'], signal);
      return { regions: knownRegions(rows), note };
    }),
    route(getFrequencyPositionSummary, 'anyone', async ({ caller, query, signal }) => {
      const { rows, note } = await withFrequencies(filesOf(caller), baseAt(query), DESCRIBING_ROLES, signal);
      return { entries: frequencyEntries(rows), note };
    }),

    route(getSeenVariants, 'anyone', async ({ caller, query, signal }) => {
      const { files, caseOf } = genotypedFilesOf(caller);
      // No roles are needed here, since genotypes are read in any case.
      const rows = await variantsInRegion(files, query, { signal });
      return { variants: seenVariants(rows, caseOf), note: samplesNote(files) };
    }),
    route(getSamplesPositionSummary, 'anyone', async ({ caller, query, signal }) => {
      const { files, caseOf } = genotypedFilesOf(caller);
      const rows = await variantsInRegion(files, baseAt(query), { roles: DESCRIBING_ROLES, signal });
      return { entries: samplesEntries(rows, caseOf), note: samplesNote(files) };
    }),

    route(getCbioportalPositionSummary, 'anyone', () => {
      throw new HttpError(
        501,
        "cBioPortal's variants, cancer types and studies are not part of this installation, only its counts are.",
      );
    }),
    ...[getOverlappingClinvarSv, getCnvRegionData].map((endpoint) =>
      route(endpoint, 'anyone', () => {
        throw notInstalled('structural-variants');
      }),
    ),
  ];
}

const MOST_NAMED = 3;

/** Over m.3243A>G the track would read as "in no gene". A wide window has too many to name. */
async function lackingGenes(range: GenomicRange): Promise<string> {
  // Returns an empty text, not undefined, because the caller puts it in front of the source note.
  if (lengthOf(range) > MOST_BASES) return '';
  const symbols = (await genesWithoutTranscripts(range)).map(({ symbol }) => symbol);
  // With five genes, three are named and "and 2 more" follows.
  const more = symbols.length > MOST_NAMED ? ` and ${symbols.length - MOST_NAMED} more` : '';
  return symbols.length > 0
    ? `${symbols.slice(0, MOST_NAMED).join(', ')}${more} ${symbols.length > 1 ? 'have' : 'has'} none here; `
    : '';
}

function baseAt({ chr, pos, genome }: { chr: string; pos: number; genome: GenomeVersion }): GenomicRange {
  requireHg38(genome);
  // A viewer can send a fraction: 100.7 becomes the range 100 to 100. Both ends are included, so
  // this is one base.
  return { chr, start: Math.floor(pos), end: Math.floor(pos) };
}

/** A variant's mark stands at its first base. */
async function clinvarBeginningIn(range: GenomicRange) {
  // The track and the card both go through this filter, which is why their counts agree at a
  // position.
  return (await clinvarIn(range)).filter(({ pos }) => holds(range, pos));
}

async function withFrequencies(open: FileImport[], range: GenomicRange, roles: ColumnSemantic[], signal: AbortSignal) {
  // A file without a frequency column could add only rows without a frequency, and the note would
  // wrongly count it among the annotated ones.
  const files = open.filter((file) => columnWithRole(file, 'ALLELE_FREQUENCY'));
  if (hg38Files(files).complete.length === 0) {
    throw new HttpError(501, `${missingNote('frequencies')} No fully loaded hg38 file is annotated with them.`);
  }
  // The frequency is always asked for; `roles` adds what the endpoint also shows.
  const rows = await variantsInRegion(files, range, { roles: ['ALLELE_FREQUENCY', ...roles], signal });
  return { rows, note: `from your annotated files${reservations(files)}` };
}
