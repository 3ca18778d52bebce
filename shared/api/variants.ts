import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer } from '#shared/api/fields';
import type { VariantSearchResult } from '#shared/variant-record';

export const searchVariant = endpoint('GET', '/api-x/variant', {
  query: v.object({
    q: v.string(),
    genome: v.optional(v.string(), 'hg38'),
    /** The transcript to classify on, with or without its version. */
    transcript: v.optional(v.string()),
    annotator: v.optional(v.string()),
    mode: v.optional(v.picklist(['germline', 'cancer']), 'germline'),
    variantsListsToCheck: v.optional(v.array(integer)),
    genesListsToCheck: v.optional(v.array(integer)),
    classificationTree: v.optional(v.string()),
    classificationVersion: v.optional(v.string()),
  }),
  answer: answers<VariantSearchResult>(),
});
