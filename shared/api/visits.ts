import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { integer } from '#shared/api/fields';

const visit = v.object({
  variant: v.nullish(
    v.object({ chr: v.string(), pos: integer, ref: v.string(), alt: v.string(), genome: v.nullish(v.string()) }),
  ),
  gene: v.nullish(v.string()),
  hgvs: v.nullish(v.string()),
});

/** A variant that somebody looked at, at its hg38 position. The service gives the date. */
export type VariantVisit = v.InferOutput<typeof visit> & { date?: string };

/** The most recent ones, newest first. Another account's are for administrators. */
export const listVisits = endpoint('GET', '/api-x/visits', {
  query: v.object({ accountId: v.optional(integer) }),
  answer: answers<VariantVisit[]>(),
});

/** Succeeds for nobody too, and keeps nothing then: every variant page sends it. */
export const markVisit = endpoint('POST', '/api-x/visits', { body: visit, answer: answers<void>() });
