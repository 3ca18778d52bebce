// Whether a sample's variants are in the in-house tables, and whether it counts as one of the population.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText } from '#shared/api/fields';

export interface VariantToSampleDbStatus {
  imported: boolean;
  /** Meant for unrelated samples that are no tumours. */
  population: boolean;
}

const query = v.object({ id: filledText });
const POPULATION = '/sample2/v2s/sample/population2';

export const getImportedStatus = endpoint('GET', '/sample2/v2s/isImported2', {
  query,
  answer: answers<VariantToSampleDbStatus>(),
});

export const addToPopulation = endpoint('POST', POPULATION, { query, body: v.object({}), answer: answers<void>() });

export const removeFromPopulation = endpoint('DELETE', POPULATION, { query, answer: answers<void>() });

/** Drops the tables that were made of the sample's variant files. Opening it reads them anew. */
export const removeSampleVariants = endpoint('DELETE', '/sample2/v2s/sample2', {
  body: v.object({ id: filledText, forceFullTableScan: v.optional(v.boolean()) }),
  answer: answers<void>(),
});
