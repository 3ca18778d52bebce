// What a user has recorded of a gene's penetrance. The id and the account are the service's own.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, listOf, replacing } from '#shared/api/fields';
import type { PenetranceEvidence } from '#shared/gene-page';

export const LEVEL_RULE = 'The level is a fraction from 0 to 1.';

const body = v.object({
  incompletePenetrance: v.optional(v.boolean(), false),
  level: v.nullish(v.pipe(v.number(), v.minValue(0, LEVEL_RULE), v.maxValue(1, LEVEL_RULE))),
  pmids: v.optional(listOf(count), []),
  comment: v.optional(v.string(), ''),
});

export type PenetranceFindings = v.InferOutput<typeof body>;

const OF_GENE = '/api-x/gene/:hgncId/penetrance-evidence';
const ONE = `${OF_GENE}/:evidenceId`;

/** Oldest first. */
export const listPenetranceEvidences = endpoint('GET', OF_GENE, { answer: answers<PenetranceEvidence[]>() });

export const createPenetranceEvidence = endpoint('POST', OF_GENE, { body, answer: answers<PenetranceEvidence>() });

const update = v.object(replacing(body.entries));

export type PenetranceUpdate = v.InferOutput<typeof update>;

/** A member that is left out is cleared. */
export const updatePenetranceEvidence = endpoint('PUT', ONE, { body: update, answer: answers<PenetranceEvidence>() });

export const deletePenetranceEvidence = endpoint('DELETE', ONE, { answer: answers<void>() });
