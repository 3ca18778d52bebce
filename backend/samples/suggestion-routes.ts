import { suggestSamples } from '#shared/api/samples';
import type { Imports } from '../files/imports/imports.ts';
import { route, type Route } from '../http/route.ts';
import { computationalStatusOf } from './computational-status.ts';
import type { Samples } from './samples.ts';

export function suggestionRoutes(samples: Samples, imports: Imports): Route[] {
  return [
    route(suggestSamples, 'signed-in', ({ caller, query }) => {
      const open = imports.readableBy(caller);
      const suggestions = samples.list(caller, query).analysis.map(({ id, name, project = '' }) => {
        return { id, name, project, computationalStatus: computationalStatusOf(samples.get(caller, id), open) };
      });
      return { samples: suggestions };
    }),
  ];
}
