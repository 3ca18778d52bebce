import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count, listOf } from '#shared/api/fields';
import { GenomeVersion } from '#shared/enumerations';
import type { ClinvarGeneVariant, GeneSearchResult } from '#shared/gene-page';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { ConversionResult, Gene, GeneLookupResult, GeneSuggestion, LiftoverResult } from '#shared/genome-records';

const suggestions = {
  query: v.object({ query: v.optional(v.string(), ''), maxResults: v.optional(count, 10) }),
  answer: answers<GeneSuggestion[]>(),
};

export const autocompleteGenes = endpoint('GET', '/api-x/v1/genes/autocomplete', suggestions);

/** These three know only genes with an HGNC number, which is what a list keeps of a gene. */
export const autocompleteHgncGenes = endpoint('GET', '/api-public/v1/genes/autocomplete', {
  ...suggestions,
  answer: answers<GeneLookupResult[]>(),
});

export const getGeneBySymbol = endpoint('GET', '/api-public/v1/genes/by-symbol/:symbol', {
  answer: answers<GeneLookupResult>(),
});

export const getGeneByHgncId = endpoint('GET', '/api-public/v1/genes/:hgncId', { answer: answers<GeneLookupResult>() });

/** `q` is any key of `getGene`. */
export const getGenePage = endpoint('GET', '/api-x/gene', {
  query: v.object({ q: v.optional(v.string(), '') }),
  answer: answers<GeneSearchResult>(),
});

export const listGenesByPrefix = endpoint('GET', '/api-x/genesByPrefix', {
  query: v.object({ q: v.optional(v.string(), '') }),
  answer: answers<string[]>(),
});

/** All variants of the transcript's gene, in hg38 whatever `genome` says. A symbol stands in where there is no transcript. */
export const listClinvarByTranscript = endpoint('POST', '/api-x/clinvar/by-transcript', {
  query: v.object({ transcript: v.string(), genome: v.optional(v.string()) }),
  answer: answers<ClinvarGeneVariant[]>(),
});

/** The key is a symbol, an Ensembl id, "HGNC:1100" or an alias. */
export const getGene = endpoint('GET', '/api-x/v1/genes/:key', {
  answer: answers<{ gene?: Gene }>(),
});

/** The build of the answer, and of a text that names none. */
const genome = v.optional(v.enum(GenomeVersion), 'hg38');

/** Somebody who needs more sends them in parts, and others come in between. */
export const MOST_CONVERTED = 10_000;

const convertedTexts = listOf(
  v.string(),
  MOST_CONVERTED,
  `Send at most ${MOST_CONVERTED.toLocaleString('en')} texts at a time.`,
);

/** With the id of an open table, a variant that this has is answered as its row writes it. */
export const convertNotations = endpoint('POST', '/api-public/v1/convert', {
  query: v.object({ genome, databaseId: v.optional(v.string()) }),
  body: convertedTexts,
  maxBodyMegabytes: 1,
  answer: answers<ConversionResult[]>(),
});

/** A failure comes in the one result, whatever `ignoreErrors` says. */
export const convertOneNotation = endpoint('GET', '/api-x/v1/convert', {
  query: v.object({ id: v.string(), genome, ignoreErrors: v.optional(v.boolean()) }),
  answer: answers<ConversionResult[]>(),
});

/** One entry for each text, in their order. What has no place in a build lacks that locus. */
export const liftOverTexts = endpoint('POST', '/api-x/liftover', {
  query: v.object({ from: v.picklist(GENOME_BUILDS), dest: v.picklist(GENOME_BUILDS) }),
  body: convertedTexts,
  maxBodyMegabytes: 1,
  answer: answers<LiftoverResult>(),
});

export const getBrowserData = endpoint('GET', '/public-browser-data/*name', { answer: answersBytes });
