// What the transcript viewer and the protein viewer ask for.
import { getReferenceSequence, getTranscriptStructure, getUniprotAnnotations } from '#shared/api/genome';
import type { Imports } from '../files/imports/imports.ts';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { clinvarIn } from '../genes/clinvar.ts';
import { proteinFeaturesOf } from '../genes/protein-features.ts';
import { lengthOf } from '../genes/span-index.ts';
import { findTranscript, type Transcript } from '../genes/transcripts.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { askedTranscript } from './asked-transcript.ts';
import { frequencyEntries } from './file-marks.ts';
import { columnWithRole, variantsInRegion } from './file-variants.ts';
import { requireHg38 } from './require-hg38.ts';
import { basesOf, proteinOf } from './transcript-regions.ts';
import { transcriptStructure, uniprotFeature } from './transcript-structure.ts';

/** The longest transcript has half as many. */
const MOST_BASES = 5_000_000;

/**
 * All three routes are open to anyone. Who asks matters only for the allele frequencies, which
 * come from files that the caller may read.
 */
export function transcriptRoutes(browserData: BrowserData, imports: Imports): Route[] {
  async function frequenciesIn(transcript: Transcript, caller: Caller | undefined, signal: AbortSignal) {
    // Without a caller no file is searched, and the answer has no frequencies instead of being
    // refused.
    const open = caller ? imports.readableBy(caller) : [];
    const annotated = open.filter((file) => columnWithRole(file, 'ALLELE_FREQUENCY'));
    return frequencyEntries(await variantsInRegion(annotated, transcript, { roles: ['ALLELE_FREQUENCY'], signal }));
  }

  return [
    route(getTranscriptStructure, 'anyone', async ({ query, caller, signal }) => {
      requireHg38(query.genome);
      const { transcript, note } = await askedTranscript(query.transcript);
      const { includeSequences, includeDnaSequence } = query;
      // The reference is fetched only when a sequence is asked for, so the structure alone can be
      // shown without hg38.fa.
      const sequence = includeSequences || includeDnaSequence ? await browserData.sequence() : undefined;
      // A chromosome that the file lacks counts as 0 bases long, and so is refused as well.
      if (sequence && (sequence.lengthOf(transcript.chr) ?? 0) < transcript.end) {
        throw new HttpError(501, `The file hg38.fa does not reach over the transcript ${transcript.name}.`);
      }
      // `includeSequences` brings the protein, `includeDnaSequence` the bases, the ClinVar
      // variants and the frequencies. What was not asked for stays undefined or empty.
      const [features, protein, bases, clinvar, frequencies] = await Promise.all([
        proteinFeaturesOf(transcript.name),
        includeSequences && sequence ? proteinOf(transcript, sequence) : undefined,
        includeDnaSequence && sequence ? basesOf(transcript, sequence) : undefined,
        includeDnaSequence ? clinvarIn(transcript) : [],
        includeDnaSequence ? frequenciesIn(transcript, caller, signal) : [],
      ]);
      return { ...transcriptStructure(transcript, { features, protein, bases, clinvar, frequencies }), note };
    }),

    route(getReferenceSequence, 'anyone', async ({ query, answerHeaders }) => {
      requireHg38(query.genome);
      // Measured on the range as asked, before it is cut and before the file is read: 1 to
      // 5,000,000 passes, 1 to 5,000,001 does not.
      if (lengthOf(query) > MOST_BASES) throw new HttpError(400, 'At most 5,000,000 bases are read at a time.');
      const start = Math.max(query.start, 1);
      const sequence = await browserData.sequence();
      // A window that ends before base 1, such as -5 to 0, has nothing to read and gets an empty
      // answer.
      const bases = query.end < start ? '' : await sequence.bases({ ...query, start });
      answerHeaders.set('X-Chr', query.chr);
      answerHeaders.set('X-Start', `${start}`);
      // Counted from the bases that came, not from the asked end: 9 to 40 on a chromosome of ten
      // bases brings two, so the end is 9 + 2 - 1 = 10. With none it is one less than the start.
      answerHeaders.set('X-End', `${start + bases.length - 1}`);
      answerHeaders.set('Content-Length', `${bases.length}`);
      return bases;
    }),

    route(getUniprotAnnotations, 'anyone', async ({ params }) => {
      // The features are asked for by the name of the transcript that was found, not by the text
      // in the address.
      const features = await proteinFeaturesOf((await findTranscript(params.transcript)).name);
      const annotation = { recommendedName: 'Protein features', features: features.map(uniprotFeature) };
      return { annotations: features.length > 0 ? [annotation] : [] };
    }),
  ];
}
