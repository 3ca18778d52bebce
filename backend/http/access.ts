/*
 * Decides whether a request may reach the local backend at all, and builds the headers that let
 * pages of an allowed origin read its answers. `checkCaller` looks at host and origin,
 * `checkToken` at the desktop token; both return quietly or throw an HttpError.
 */
import { hash, timingSafeEqual } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { HttpError } from './http-error.ts';

const LOOPBACK_HOST = /^(127\.0\.0\.1|localhost)(:\d+)?$/i;

/** A web page must reach a patient's data neither from its own origin nor by pointing its name at this machine. */
export function checkCaller({ host = '', origin }: IncomingHttpHeaders, allowedOrigins: readonly string[]): void {
  if (!LOOPBACK_HOST.test(host)) throw new HttpError(403, 'The local backend answers only at its loopback address.');
  // A request that names no origin passes; one that names an origin must find it in the list
  // exactly.
  if (origin !== undefined && !allowedOrigins.includes(origin)) {
    throw new HttpError(403, 'The local backend does not answer pages of this origin.');
  }
}

export function checkToken(headers: IncomingHttpHeaders, query: URLSearchParams, token: string | undefined): void {
  if (token === undefined) return;
  // Node gives header names in lower case, hence the conversion. The header goes before the
  // address, and a missing token is compared like a wrong one.
  const given = String(headers[DESKTOP_TOKEN_HEADER.toLowerCase()] ?? query.get('token') ?? '');
  // Hashes have one length, which a comparison in constant time needs.
  if (!timingSafeEqual(hash('sha256', given, 'buffer'), hash('sha256', token, 'buffer'))) {
    throw new HttpError(401, 'The desktop token is missing or wrong.');
  }
}

/**
 * Beyond a few common ones, a browser shows a page's script only the exposed headers, so X-Start
 * and the like must be named here.
 */
export function crossOriginHeaders(origin: string): Headers {
  return new Headers({
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Credentials': 'true',
    'Access-Control-Expose-Headers': 'Content-Range, Content-Length, Accept-Ranges, X-Chr, X-Start, X-End',
  });
}

export function preflightResponse(): Response {
  const headers = {
    'Access-Control-Allow-Methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
    'Access-Control-Allow-Headers': `Content-Type, Range, ${DESKTOP_TOKEN_HEADER}`,
    'Access-Control-Max-Age': '7200',
  };
  return new Response(null, { status: 204, headers });
}
