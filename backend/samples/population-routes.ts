/*
 * Tells whether a sample's variants are loaded and whether it carries the population mark, and
 * sets or clears that mark. Each handler first gets the sample through `samples.get` with the
 * caller, because `Population` itself does not check whose it is.
 */
import { addToPopulation, getImportedStatus, removeFromPopulation } from '#shared/api/population';
import type { Imports } from '../files/imports/imports.ts';
import { route, type Route } from '../http/route.ts';
import type { Population } from './population.ts';
import type { Samples } from './samples.ts';
import { variantFilesOf } from './variant-files.ts';

export function populationRoutes(samples: Samples, population: Population, imports: Imports): Route[] {
  return [
    route(getImportedStatus, 'signed-in', async ({ caller, query }) => {
      const sample = samples.get(caller, query.id);
      // One loaded file is enough: with counts for one of two files the answer is true. A sample
      // without variant files gives false.
      const cached = await Promise.all(variantFilesOf(sample).map(({ id }) => imports.cachedCounts(caller, id)));
      return { imported: cached.some(Boolean), population: population.holds(sample) };
    }),
    route(addToPopulation, 'signed-in', ({ caller, query }) =>
      population.mark(caller, samples.get(caller, query.id), true),
    ),
    route(removeFromPopulation, 'signed-in', ({ caller, query }) =>
      population.mark(caller, samples.get(caller, query.id), false),
    ),
  ];
}
