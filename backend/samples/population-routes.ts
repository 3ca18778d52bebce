import { addToPopulation, getImportedStatus, removeFromPopulation } from '#shared/api/population';
import type { Imports } from '../files/imports/imports.ts';
import { route, type Route } from '../http/route.ts';
import type { Population } from './population.ts';
import type { Samples } from './samples.ts';

export function populationRoutes(samples: Samples, population: Population, imports: Imports): Route[] {
  return [
    route(getImportedStatus, 'signed-in', async ({ caller, query }) => {
      const sample = samples.get(caller, query.id);
      const variantFiles = sample.files.filter(({ fileType }) => fileType === 'VCF');
      const cached = await Promise.all(variantFiles.map(({ id }) => imports.isCached(id)));
      return { imported: cached.includes(true), population: population.holds(sample) };
    }),
    route(addToPopulation, 'signed-in', ({ caller, query }) =>
      population.mark(caller, samples.get(caller, query.id), true),
    ),
    route(removeFromPopulation, 'signed-in', ({ caller, query }) =>
      population.mark(caller, samples.get(caller, query.id), false),
    ),
  ];
}
