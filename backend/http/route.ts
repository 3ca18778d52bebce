import type { IncomingHttpHeaders } from 'node:http';
import type * as v from 'valibot';
import type { Endpoint, Method, ParameterNames, TextBody, Upload } from '#shared/api/endpoint';
import type { Caller, CallerWith, Right } from './caller.ts';
import type { UploadedFile } from './upload.ts';

export type { Method };

type Parsed<Declared> = Declared extends v.GenericSchema
  ? v.InferOutput<Declared>
  : Declared extends Upload<infer Part, infer Form>
    ? Record<Part, UploadedFile> & (Form extends v.GenericSchema ? v.InferOutput<Form> : unknown)
    : Declared extends TextBody
      ? string
      : never;

/** What a handler is told. Query and body have passed their declarations. */
export interface Asked<E extends Endpoint, Needed extends Right = 'signed-in'> {
  caller: CallerWith<Needed>;
  /** The path's parameters, decoded. A rest may hold "..": it is a name to look up, not a path to open. */
  params: Record<ParameterNames<E['path']>, string>;
  query: Parsed<E['query']>;
  body: Parsed<E['body']>;
  headers: IncomingHttpHeaders;
  /** Aborted when the caller stops waiting. */
  signal: AbortSignal;
}

type Returned<E extends Endpoint> = NonNullable<E['answer']['types']>['returned'];

export type Handler<E extends Endpoint, Needed extends Right = 'signed-in'> = (
  request: Asked<E, Needed>,
) => Returned<E> | Promise<Returned<E>>;

export interface Route {
  endpoint: Endpoint;
  right: Right;
  undeclared?: boolean;
  handle(request: Record<keyof Asked<Endpoint>, unknown>): unknown;
}

export interface ApiRequest<Name extends string = never> {
  caller: Caller;
  params: Record<Name, string>;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  body: unknown;
  signal: AbortSignal;
}

interface RouteOptions {
  plainErrors?: boolean;
  maxBodyBytes?: number;
}

/** Answers a declared request for those who have the right. */
export function route<E extends Endpoint, Needed extends Right>(
  endpoint: E,
  right: Needed,
  handle: NoInfer<Handler<E, Needed>>,
): Route;
/** The form without a declaration, until the last family has one. */
export function route<Path extends string>(
  method: Method,
  path: Path,
  handle: (request: ApiRequest<ParameterNames<Path>>) => unknown,
  options?: RouteOptions,
): Route;
export function route(first: Endpoint | Method, second: string, handle: unknown, options: RouteOptions = {}): unknown {
  if (typeof first !== 'string') return { endpoint: first, right: second, handle };
  const { plainErrors, maxBodyBytes = 4 * 2 ** 20 } = options;
  const endpoint = { method: first, path: second, plainErrors, maxBodyMegabytes: maxBodyBytes / 2 ** 20, answer: {} };
  return { endpoint, right: 'signed-in', undeclared: true, handle };
}
