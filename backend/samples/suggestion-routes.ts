/*
 * Answers a search for samples with a short form of each match. The list is limited by the caller
 * and the imports they can read, and a single call then finds which of the matches are empty.
 */
import { suggestSamples } from '#shared/api/samples';
import type { Imports } from '../files/imports/imports.ts';
import { route, type Route } from '../http/route.ts';
import { STATUS_TEXTS } from './computational-status.ts';
import type { Samples } from './samples.ts';

export function suggestionRoutes(samples: Samples, imports: Imports): Route[] {
  return [
    route(suggestSamples, 'signed-in', ({ caller, query }) => {
      const { analysis } = samples.list(caller, query, imports.readableBy(caller));
      const empty = samples.emptyOnes(analysis.map(({ id }) => id));
      const suggestions = analysis.map(({ id, name, path, project = '', experimentType, status }) => {
        // Undefined rather than false, so the field drops out of the JSON for samples with files.
        const isEmpty = empty.includes(id) || undefined;
        const computationalStatus = status && STATUS_TEXTS[status];
        return { id, name, path, project, experimentType, computationalStatus, isEmpty };
      });
      return { samples: suggestions };
    }),
  ];
}
