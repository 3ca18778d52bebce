import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count } from '#shared/api/fields';
import { GenomeVersion } from '#shared/enumerations';
import type { ConversionResult, Gene, GeneSuggestion } from '#shared/genome-records';

export const autocompleteGenes = endpoint('GET', '/api-x/v1/genes/autocomplete', {
  query: v.object({ query: v.optional(v.string(), ''), maxResults: v.optional(count, 10) }),
  answer: answers<GeneSuggestion[]>(),
});

/** The key is a symbol or "HGNC:1100". */
export const getGene = endpoint('GET', '/api-x/v1/genes/:key', {
  answer: answers<{ gene?: Gene }>(),
});

export const convertNotations = endpoint('POST', '/api-public/v1/convert', {
  query: v.object({ genome: v.optional(v.enum(GenomeVersion)) }),
  body: v.array(v.string()),
  maxBodyMegabytes: 1,
  answer: answers<ConversionResult[]>(),
});
