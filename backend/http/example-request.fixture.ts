// Makes up requests from their declaration alone, so that a test can ask routes that it has never heard of.
import * as v from 'valibot';
import type { Endpoint } from '#shared/api/endpoint';
import { queryString } from '#shared/api/outgoing';

/** The values to try first for a parameter or a field of this name. */
type Suggest = (name: string) => (string | number | undefined)[];

interface Schema extends v.GenericSchema {
  wrapped?: Schema;
  item?: Schema;
  entries?: Record<string, Schema>;
  options?: unknown[];
  literal?: unknown;
}

const PLAIN_VALUES = ['text', 1, true, 'someone@elsewhere.example', '2026-01-01T00:00:00.000Z', '2026-01-01', {}, []];

/** One with every field, and one with only those that are required or suggested, as far as values were found that fit. */
export function exampleRequests({ method, path, query, body }: Endpoint, suggest: Suggest) {
  const address = path.replace(/[:*](\w+)/g, (_, name) => encodeURIComponent(String(suggest(name)[0] ?? 1)));

  return [true, false].flatMap((everyField) => {
    function example(schema: Schema, name = ''): unknown {
      const { wrapped, item, entries, options = [], literal } = schema;
      if (wrapped && !everyField && suggest(name).length === 0 && v.is(schema, undefined)) return undefined;
      const candidates = [
        ...suggest(name),
        wrapped && example(wrapped, name),
        ...(item ? [1, 3].map((length) => Array.from({ length }, () => example(item, name))) : []),
        entries && Object.fromEntries(Object.entries(entries).map(([key, entry]) => [key, example(entry, key)])),
        ...options.map((option) => (isSchema(option) ? example(option, name) : option)),
        literal,
        ...PLAIN_VALUES,
      ];
      return candidates.find((value) => value !== undefined && v.is(schema, value));
    }

    const bodySchema = body?.kind === 'schema' ? body : body?.kind === 'upload' ? body.fields : undefined;
    const [queryValues, bodyValues] = [query, bodySchema].map((schema) => (schema ? example(schema) : {}));
    if (queryValues === undefined || bodyValues === undefined) return [];
    const content = body?.kind === 'upload' ? formOf(body.part, bodyValues) : body && JSON.stringify(bodyValues);
    return { method, path: address + queryString(Object(queryValues)), body: content };
  });
}

const isSchema = (option: unknown): option is Schema => typeof option === 'object';

function formOf(part: string, fields: unknown): FormData {
  const form = new FormData();
  for (const [name, value] of new URLSearchParams(queryString(Object(fields)))) form.append(name, value);
  form.set(part, new File(['text'], 'file.txt'));
  return form;
}
