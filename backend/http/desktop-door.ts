/*
 * Decides which visits are let in and for whom they act. `admit` checks the host, then the origin,
 * and yields the CORS headers; `answerItself` settles preflights, which carry no token; `identify`
 * compares the token before it asks `currentUser` for the caller. Nothing is remembered from one
 * visit to the next.
 */
import { hash, timingSafeEqual } from 'node:crypto';
import { UPLOAD_HEADER } from '#shared/api/awaited-files';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import { DESKTOP_TOKEN_HEADER, GENOME_BUILD_HEADER, MISSING_READS_HEADER, PAGE_HEADER } from '#shared/backend-access';
import type { Caller, Client } from './caller.ts';
import { checkLoopbackHost, type Door, type Visit } from './door.ts';
import { HttpError } from './http-error.ts';

export interface DesktopAccess {
  /** Absent when every request is accepted without one. */
  token?: string;
  allowedOrigins: string[];
}

/**
 * A browser refuses a cross-origin request with a custom header that is not listed here, so a new
 * one must be added. It may keep this answer for 7200 seconds, which is two hours.
 */
const PREFLIGHT_HEADERS = {
  'Access-Control-Allow-Methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
  'Access-Control-Allow-Headers': [
    'Content-Type',
    'Range',
    DESKTOP_TOKEN_HEADER,
    UPLOAD_HEADER,
    ATTEMPT_HEADER,
    PAGE_HEADER,
  ].join(', '),
  'Access-Control-Max-Age': '7200',
};

/** The door of the application's own page and host. Whoever has the launch token is the one that the desktop acts for. */
export function desktopDoor({ token, allowedOrigins }: DesktopAccess, currentUser: (client: Client) => Caller): Door {
  return {
    source: 'DESKTOP',

    admit(visit) {
      checkLoopbackHost(visit);
      const { origin } = visit.headers;
      if (origin === undefined) return new Headers();
      if (!allowedOrigins.includes(origin)) {
        throw new HttpError(403, 'The local backend does not answer pages of this origin.');
      }
      // The origin is repeated by name because browsers reject `*` together with credentials. Page
      // scripts can read the exposed headers only because they are listed.
      return new Headers({
        'Access-Control-Allow-Origin': origin,
        'Access-Control-Allow-Credentials': 'true',
        'Access-Control-Expose-Headers': `Content-Range, Content-Length, Accept-Ranges, X-Chr, X-Start, X-End, ${GENOME_BUILD_HEADER}, ${MISSING_READS_HEADER}`,
      });
    },

    answerItself: ({ method }) =>
      method === 'OPTIONS' ? new Response(null, { status: 204, headers: PREFLIGHT_HEADERS }) : undefined,

    identify(visit) {
      if (token !== undefined) checkToken(visit, token);
      return currentUser(visit.client);
    },
  };
}

function checkToken({ headers, url }: Visit, token: string): void {
  // Node lowercases the names of incoming headers, hence the lowered key. The query parameter
  // counts only when the header is absent.
  const given = String(headers[DESKTOP_TOKEN_HEADER.toLowerCase()] ?? url.searchParams.get('token') ?? '');
  // Hashes have one length, which a comparison in constant time needs.
  if (!timingSafeEqual(hash('sha256', given, 'buffer'), hash('sha256', token, 'buffer'))) {
    throw new HttpError(401, 'The desktop token is missing or wrong.');
  }
}
