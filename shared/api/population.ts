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
