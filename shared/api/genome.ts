/*
 * Declares the GET requests that read data about a stretch of a genome, a single position or one
 * transcript. Most queries are built from the shared schemas below, which endpoints take as they
 * are or extend by spreading their entries, so an edit to one schema reaches several requests. The
 * answer types are type arguments and vanish at run time: changing one checks nothing by itself,
 * and whatever produces that answer has to change with it.
 */
import * as v from 'valibot';
import { answers, answersText, endpoint } from '#shared/api/endpoint';
import { count, filledText, integer } from '#shared/api/fields';
import { GenomeVersion } from '#shared/enumerations';
import type {
  CbioportalPositionSummary,
  ClinvarPositionSummary,
  FrequencyPositionSummary,
  KnownRegion,
  Noted,
  PathogenicRegion,
  ProteinDomain,
  SamplesPositionSummary,
  SeenVariant,
  TranscriptRegion,
} from '#shared/region-data';
import type { TranscriptStructure, UniprotAnnotation } from '#shared/transcript-structure';

/**
 * Only a missing value becomes "hg38"; a name outside `GenomeVersion` is rejected, not replaced.
 */
const genome = v.optional(v.enum(GenomeVersion), 'hg38');
/**
 * Names no genome, and `v.object` drops keys it does not know, so an endpoint that takes this bare
 * never sees a `genome` sent along.
 */
const window = v.object({ chr: filledText, start: count, end: integer });
/**
 * A query of chr "chr1" and pos 100 parses with `genome` "hg38" added.
 */
const position = v.object({ chr: filledText, pos: v.number(), genome });
const flag = v.optional(v.boolean(), false);

/** The first letter is the base at `start`: "N" for position 0, which does not exist. */
export const getSequence = endpoint('GET', '/genome/sequence', {
  query: window,
  answer: answers<{ sequence: string }>(),
});

/**
 * Spreading `window.entries` keeps all six parameters side by side instead of nesting the window.
 * With only the window given, the three flags parse as false, never undefined.
 */
export const getOverlappingTranscripts = endpoint('GET', '/genome/overlapping-transcripts', {
  query: v.object({ ...window.entries, onlyManeAndCanonical: flag, refseqOnly: flag, dontReturnAaSequence: flag }),
  answer: answers<Noted & { regions: TranscriptRegion[] }>(),
});

export const getPathogenicRegions = endpoint('GET', '/genome/region-pathogenicity2', {
  query: window,
  answer: answers<Noted & { regions: PathogenicRegion[] }>(),
});

export const getKnownRegions = endpoint('GET', '/genome/region-known2', {
  query: window,
  answer: answers<Noted & { regions: KnownRegion[] }>(),
});

export const getSeenVariants = endpoint('GET', '/api2/region-seen2', {
  query: window,
  answer: answers<Noted & { variants: SeenVariant[] }>(),
});

/**
 * Typed `unknown`, so a caller has to narrow the answer before reading from it.
 */
export const getOverlappingClinvarSv = endpoint('GET', '/genome/overlapping-clinvar-sv', {
  query: window,
  answer: answers<unknown>(),
});

export const getCnvRegionData = endpoint('GET', '/api-x/cnv/region-data', {
  query: window,
  answer: answers<unknown>(),
});

/**
 * This and the next three summaries share `position` but each has its own answer type.
 */
export const getClinvarPositionSummary = endpoint('GET', '/api-x/clinvar/position-summary', {
  query: position,
  answer: answers<ClinvarPositionSummary>(),
});

export const getFrequencyPositionSummary = endpoint('GET', '/genome/af-position-summary', {
  query: position,
  answer: answers<FrequencyPositionSummary>(),
});

export const getSamplesPositionSummary = endpoint('GET', '/api2/samples-position-summary', {
  query: position,
  answer: answers<SamplesPositionSummary>(),
});

export const getCbioportalPositionSummary = endpoint('GET', '/api-x/cbioportal/position-summary', {
  query: position,
  answer: answers<CbioportalPositionSummary>(),
});

/**
 * `domains` may be absent, which callers must handle apart from an empty list.
 */
export const getTranscriptDetails = endpoint('GET', '/api-x/v1/transcripts/details', {
  query: v.object({ transcript: filledText, genome }),
  answer: answers<Noted & { domains?: ProteinDomain[] }>(),
});

/** `includeSequences` asks for the protein, `includeDnaSequence` for all bases and for the variants known among them. */
export const getTranscriptStructure = endpoint('GET', '/api-x/v1/transcripts/viewer-details', {
  query: v.object({ transcript: filledText, genome, includeSequences: flag, includeDnaSequence: flag }),
  answer: answers<Noted & TranscriptStructure>(),
});

/** The headers X-Start and X-End say which bases came: a window is cut at the ends of its chromosome. */
export const getReferenceSequence = endpoint('GET', '/api-x/v1/reference-sequence', {
  query: v.object({ ...window.entries, start: integer, genome }),
  answer: answersText,
});

/**
 * The transcript sits in the path, so `outgoing` percent-encodes it, and no genome is sent.
 */
export const getUniprotAnnotations = endpoint('GET', '/api-x/v1/uniprot/:transcript', {
  answer: answers<{ annotations: UniprotAnnotation[] }>(),
});
