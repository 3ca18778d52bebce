import type { IncomingHttpHeaders } from 'node:http';
import { HttpError } from './http-error.ts';

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

type ParameterNames<Path> = Path extends `${string}/:${infer Name}/${infer Rest}`
  ? Name | ParameterNames<`/${Rest}`>
  : Path extends `${string}/:${infer Name}`
    ? Name
    : never;

export interface ApiRequest<Name extends string = never> {
  /** The path's `:name` segments, decoded. */
  params: Record<Name, string>;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  /** Parsed JSON, `FormData` for an upload, undefined without a body. */
  body: unknown;
  /** Aborted when the caller stops waiting. */
  signal: AbortSignal;
}

export interface RouteOptions {
  /** The host shows the raw body of a failure, so its routes answer plain text. */
  plainErrors?: boolean;
  maxBodyBytes?: number;
}

export interface Route extends RouteOptions {
  method: Method;
  segments: string[];
  handle(request: ApiRequest<string>): unknown;
}

/** The handler's result is the answer: a `Response` as it is, undefined as 204, anything else as JSON. */
export function route<Path extends string>(
  method: Method,
  path: Path,
  handle: (request: ApiRequest<ParameterNames<Path>>) => unknown,
  options: RouteOptions = {},
): Route {
  return { method, segments: path.split('/'), handle, ...options };
}

/** The first route that fits. */
export function matchRoute(routes: readonly Route[], method: string, path: string) {
  const parts = path.split('/');
  const route = routes.find(
    ({ method: own, segments }) =>
      own === method &&
      segments.length === parts.length &&
      segments.every((segment, index) => (segment.startsWith(':') ? parts[index] : segment === parts[index])),
  );
  if (!route) return undefined;
  const params = route.segments.flatMap((segment, index) =>
    segment.startsWith(':') ? [[segment.slice(1), decodeSegment(parts[index] ?? '')] as const] : [],
  );
  return { route, params: Object.fromEntries(params) };
}

function decodeSegment(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    throw new HttpError(400, 'The address is not properly encoded.');
  }
}
