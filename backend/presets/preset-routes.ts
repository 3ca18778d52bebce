import { isValidPresetName } from '#shared/preset-name';
import { LOCAL_LOGIN } from '../account/local-user.ts';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { boolean, integer, listOf, object, optional, record, requiredQuery, text, type Shape } from '../http/shape.ts';
import type { Collection, Records } from '../records/records.ts';
import { semanticDescriptor } from './user-settings.ts';

interface Preset {
  namespace: string;
  name: string;
}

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

export function presetRoutes(records: Records): Route[] {
  return [
    ...presetResource('/api-x/sql-queries', records.collection('filter-preset'), filterPreset),
    ...presetResource('/api-x/selected-columns', records.collection('view-preset'), viewPreset),
  ];
}

/** A preset's id is its full name, which holds a "/" and so travels in the query. */
function presetResource(path: string, presets: Collection<Preset>, shape: Shape<Preset>): Route[] {
  const one = (query: URLSearchParams) => found(presets.get(requiredQuery(query, 'id')), 'The preset');

  return [
    route('GET', path, ({ query }) => (query.has('id') ? one(query) : pageOf(presets.list(), query))),
    route('GET', `${path}/`, ({ query }) => one(query)),
    route('POST', path, ({ body }) => {
      const given = shape(body);
      if (!isValidPresetName(given.name)) {
        throw new HttpError(400, 'The name of a preset has 1 to 20 letters, digits, "_" or "-".');
      }
      checkOwner(given.namespace);
      const fullName = `${given.namespace}/${given.name}`;
      const preset = { ...given, id: fullName, fullName };
      presets.put(fullName, preset);
      return preset;
    }),
    route('DELETE', path, ({ query }) => {
      const id = requiredQuery(query, 'id');
      checkOwner(id.split('/')[0]);
      presets.delete(id);
    }),
  ];
}

function checkOwner(namespace: string | undefined): void {
  if (namespace !== LOCAL_LOGIN) throw new HttpError(403, `You cannot change the presets of "${namespace}".`);
}

function pageOf(presets: Preset[], query: URLSearchParams): Preset[] {
  const count = (name: string, fallback: number) => Math.max(integer(Number(query.get(name) ?? fallback), name), 0);
  const size = count('pageSize', 100);
  const start = count('page', 0) * size;
  return presets.toSorted((a, b) => a.name.localeCompare(b.name)).slice(start, start + size);
}
