// Makes up a request from its declaration alone, so that a test can ask routes that it has never heard of.
import * as v from 'valibot';
import type { Endpoint, Fields } from '#shared/api/endpoint';
import { queryString } from '#shared/api/outgoing';

/** The values to try first for a parameter or a field of this name. */
export type Suggest = (name: string) => unknown[];

interface Schema extends v.GenericSchema {
  wrapped?: Schema;
  item?: Schema;
  entries?: Record<string, Schema>;
  options?: unknown[];
  literal?: unknown;
}

const PLAIN_VALUES = ['text', 1, true, 'someone@elsewhere.example', '2026-01-01T00:00:00.000Z', '2026-01-01', {}, []];

/** Undefined when no value was found that the declaration accepts. */
export function exampleRequest({ method, path, query, body }: Endpoint, suggest: Suggest) {
  const filled = (name: string) => encodeURIComponent(String(suggest(name)[0] ?? 1));
  const address = path.replace(/[:*](\w+)/g, (_, name) => filled(name));
  const fields = (schema?: Fields) => (schema ? example(schema, '', suggest) : {});
  const [queryValues, content] = [fields(query), body?.kind === 'schema' ? example(body, '', suggest) : 'text'];
  if (queryValues === undefined || content === undefined) return undefined;

  const request = { method, path: address + queryString(Object(queryValues)) };
  if (body?.kind !== 'upload') return { ...request, body: body && JSON.stringify(content) };
  const form = new FormData();
  for (const [name, value] of Object.entries(Object(fields(body.fields)))) form.set(name, String(value));
  form.set(body.part, new File(['text'], 'file.txt'));
  return { ...request, body: form };
}

function example(schema: Schema, name: string, suggest: Suggest): unknown {
  const { wrapped, item, entries, options = [], literal } = schema;
  const of = (inner: Schema, innerName = name) => example(inner, innerName, suggest);
  const candidates = [
    wrapped && of(wrapped),
    ...(item ? [1, 3].map((length) => Array.from({ length }, () => of(item))) : []),
    entries && Object.fromEntries(Object.entries(entries).map(([key, entry]) => [key, of(entry, key)])),
    ...options.map((option) => (isSchema(option) ? of(option) : option)),
    literal,
    ...suggest(name),
    ...PLAIN_VALUES,
  ];
  return candidates.find((value) => value !== undefined && v.is(schema, value));
}

const isSchema = (option: unknown): option is Schema => typeof option === 'object';
