import type * as v from 'valibot';
import type { Endpoint, ParameterNames, TextBody, Upload } from '#shared/api/endpoint';
import { isRecord } from '#shared/json';

/** Sending changes nothing, so read-only data will do. */
type Frozen<Value> = Value extends object ? { readonly [Key in keyof Value]: Frozen<Value[Key]> } : Value;

type Sent<Declared> = Declared extends v.GenericSchema
  ? Frozen<v.InferInput<Declared>>
  : Declared extends Upload<infer Part, infer Form>
    ? Record<Part, Blob> & (Form extends v.GenericSchema ? Sent<Form> : unknown)
    : Declared extends TextBody
      ? string
      : never;

/** A member that is forbidden without a value, and optional where an empty one would do. */
type Member<Name extends string, Value> = [Value] extends [never]
  ? Partial<Record<Name, never>>
  : {} extends Value
    ? Partial<Record<Name, Value>>
    : Record<Name, Value>;

export type QueryOf<E extends Endpoint> = Sent<E['query']>;
export type BodyOf<E extends Endpoint> = Sent<E['body']>;

export type RequestOf<E extends Endpoint> = Member<'params', Record<ParameterNames<E['path']>, string | number>> &
  Member<'query', QueryOf<E>> &
  Member<'body', BodyOf<E>>;

/** What follows the endpoint in a `call`: nothing, where it needs nothing. */
export type CallArguments<E extends Endpoint, Options = unknown> =
  {} extends RequestOf<E> ? [request?: RequestOf<E> & Options] : [request: RequestOf<E> & Options];

export interface AnyRequest {
  params?: Record<string, string | number>;
  query?: unknown;
  body?: unknown;
}

export type FieldValue = string | number | boolean;

/** A request as it travels. The body is a `FormData`, a text, or a value still to be written as JSON. */
export function outgoing({ method, path, body: declared }: Endpoint, { params = {}, query, body }: AnyRequest = {}) {
  const carriesBody = declared !== undefined || (method !== 'GET' && method !== 'DELETE');
  return {
    path: path.replace(/\/([:*])(\w+)/g, (_, sign: string, name: string) => {
      const value = String(params[name]);
      return `/${sign === '*' ? folderPath(value) : pathSegment(value)}`;
    }),
    query: presentFields(query),
    body: declared?.kind === 'upload' ? formOf(body) : carriesBody ? (body ?? {}) : undefined,
  };
}

/** The path with its query, for what fetches by itself: the genome browser, a reader of byte ranges. */
export function addressOf<E extends Endpoint>(endpoint: E, ...request: CallArguments<E>): string;
export function addressOf(endpoint: Endpoint, request?: AnyRequest): string {
  const { path, query } = outgoing(endpoint, request);
  return path + queryString(query);
}

export function queryString(query: Record<string, FieldValue | FieldValue[]>): string {
  const search = new URLSearchParams(pairsOf(query));
  return search.size > 0 ? `?${search}` : '';
}

/** A stored file's location as part of a path: its folders stay folders. */
export function folderPath(location: string): string {
  return location.split('/').map(pathSegment).join('/');
}

export function pathSegment(id: string | number): string {
  // Browsers resolve these two even when their dots are percent-encoded.
  if (id === '.' || id === '..') throw new Error(`"${id}" is not a valid identifier.`);
  return encodeURIComponent(id);
}

function formOf(body: unknown): FormData {
  const form = new FormData();
  for (const [name, value] of entriesOf(body)) if (value instanceof Blob) form.append(name, value);
  for (const [name, text] of pairsOf(presentFields(body))) form.append(name, text);
  return form;
}

function presentFields(fields: unknown): Record<string, FieldValue | FieldValue[]> {
  return Object.fromEntries(entriesOf(fields).filter((entry) => isField(entry)));
}

function isField(entry: [string, unknown]): entry is [string, FieldValue | FieldValue[]] {
  return entry[1] != null && !(entry[1] instanceof Blob);
}

function entriesOf(fields: unknown): [string, unknown][] {
  return isRecord(fields) ? Object.entries(fields) : [];
}

/** A list repeats its name. */
function pairsOf(fields: Record<string, FieldValue | FieldValue[]>): [string, string][] {
  return Object.entries(fields).flatMap(([name, value]) =>
    [value].flat().map((item): [string, string] => [name, String(item)]),
  );
}
