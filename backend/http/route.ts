import type { IncomingHttpHeaders } from 'node:http';
import type * as v from 'valibot';
import type { Endpoint, ParameterNames, TextBody, Upload } from '#shared/api/endpoint';
import type { Caller, CallerWith, Client, Right } from './caller.ts';
import type { UploadedFile } from './upload.ts';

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
  client: Client;
  /** The path's parameters, decoded. A rest may hold "..": it is a name to look up, not a path to open. */
  params: Record<ParameterNames<E['path']>, string>;
  query: Parsed<E['query']>;
  body: Parsed<E['body']>;
  headers: IncomingHttpHeaders;
  /** Sent with the answer, unless that is a refusal. */
  answerHeaders: Headers;
  /** The sender's own mark of this request, which it has again when it is repeated. */
  attempt: string | undefined;
  /** For what makes something new: a request that comes again, its answer lost, gets what the first one has made. */
  once: <Made>(make: () => Made) => Made;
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
  /** Learns of a request before its body comes, which can break off. What it returns is disposed of at the end of either. */
  announced?: (caller: Caller, headers: IncomingHttpHeaders) => Disposable | undefined;
  /** It looks through tables: an account has only a few of these answered at once. */
  isQuery?: boolean;
  /** The server has checked each member against the endpoint and the right. */
  handle(request: Record<keyof Asked<Endpoint>, unknown>): unknown;
}

/** Answers a declared request for those who have the right. */
export function route<E extends Endpoint, Needed extends Right>(
  endpoint: E,
  right: Needed,
  handle: NoInfer<Handler<E, Needed>>,
): Route {
  return { endpoint, right, handle };
}

export const queries = (routes: readonly Route[]): Route[] => routes.map((one) => ({ ...one, isQuery: true }));
