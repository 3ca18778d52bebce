import { isValidPresetName } from '#shared/preset-name';
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { boolean, integer, listOf, object, optional, record, requiredQuery, text, type Shape } from '../http/shape.ts';
import type { Presets } from './presets.ts';
import { semanticDescriptor } from './user-settings-routes.ts';

const sharedMembers = { namespace: text, name: text, semanticDescriptor: optional(semanticDescriptor) };

const filterPreset = object({
  ...sharedMembers,
  conditions: optional(record),
  description: optional(text),
  tags: optional(listOf(text)),
});

const viewPreset = object({
  ...sharedMembers,
  columns: listOf(object({ name: text, visible: boolean, sticky: optional(boolean) })),
});

export function presetRoutes(filters: Presets<'filter'>, views: Presets<'view'>): Route[] {
  return [
    ...presetResource('/api-x/sql-queries', filters, filterPreset),
    ...presetResource('/api-x/selected-columns', views, viewPreset),
  ];
}

/** A preset's id is its full name, which holds a "/" and so travels in the query. */
function presetResource<Kind extends 'filter' | 'view'>(
  path: string,
  presets: Presets<Kind>,
  shape: Shape<Parameters<Presets<Kind>['save']>[1]>,
): Route[] {
  const one = (query: URLSearchParams) => presets.get(caller, requiredQuery(query, 'id'));

  return [
    route('GET', path, ({ query }) =>
      query.has('id') ? one(query) : presets.list(caller, count(query, 'page', 0), count(query, 'pageSize', 100)),
    ),
    route('GET', `${path}/`, ({ query }) => one(query)),
    route('POST', path, ({ body }) => {
      const given = shape(body);
      if (!isValidPresetName(given.name)) {
        throw new HttpError(400, 'The name of a preset has 1 to 20 letters, digits, "_" or "-".');
      }
      return presets.save(caller, given);
    }),
    route('DELETE', path, ({ query }) => presets.delete(caller, requiredQuery(query, 'id'))),
  ];
}

function count(query: URLSearchParams, name: string, fallback: number): number {
  return Math.max(integer(Number(query.get(name) ?? fallback), name), 0);
}
