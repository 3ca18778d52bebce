import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count } from '#shared/api/fields';
import { GenomeVersion } from '#shared/enumerations';
import type { ConversionResult, Gene, GeneSuggestion } from '#shared/genome-records';

export const autocompleteGenes = endpoint('GET', '/api-x/v1/genes/autocomplete', {
  query: v.object({ query: v.optional(v.string(), ''), maxResults: v.optional(count, 10) }),
  answer: answers<GeneSuggestion[]>(),
});

/** The key is a symbol, an Ensembl id, "HGNC:1100" or an alias. */
export const getGene = endpoint('GET', '/api-x/v1/genes/:key', {
  answer: answers<{ gene?: Gene }>(),
});

/** The build of the answer, and of a text that names none. */
const genome = v.optional(v.enum(GenomeVersion), 'hg38');

export const convertNotations = endpoint('POST', '/api-public/v1/convert', {
  query: v.object({ genome }),
  body: v.array(v.string()),
  maxBodyMegabytes: 1,
  answer: answers<ConversionResult[]>(),
});

/** A failure comes in the one result, whatever `ignoreErrors` says. */
export const convertOneNotation = endpoint('GET', '/api-x/v1/convert', {
  query: v.object({ id: v.string(), genome, ignoreErrors: v.optional(v.boolean()) }),
  answer: answers<ConversionResult[]>(),
});

export const getBrowserData = endpoint('GET', '/public-browser-data/*name', { answer: answersBytes });
