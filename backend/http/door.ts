import type { IncomingHttpHeaders } from 'node:http';
import type { Caller, Client } from './caller.ts';
import { HttpError } from './http-error.ts';

/** What a door sees of a request: its body is not read until the caller has the route's right. */
export interface Visit {
  method: string;
  url: URL;
  headers: IncomingHttpHeaders;
  /** The one that the door listens on. */
  port: number;
  client: Client;
}

/** One way into the routes, with its own idea of which pages may ask and of who is asking. */
export interface Door {
  source: Client['source'];
  /** Refuses a foreign host or origin. Returns the headers that every answer to this visit carries. */
  admit(visit: Visit): Headers;
  /** The answer to what is no request of a route, such as a browser's asking ahead. */
  answerItself(visit: Visit): Response | undefined | Promise<Response | undefined>;
  /** Undefined for nobody. Refuses credentials that are wrong. */
  identify(visit: Visit): Caller | undefined;
}

const LOOPBACK_HOST = /^(127\.0\.0\.1|localhost)(:\d+)?$/i;

/** A web page must not reach a patient's data by pointing its own name at this machine. */
export function checkLoopbackHost({ headers: { host = '' } }: Visit): void {
  if (!LOOPBACK_HOST.test(host)) throw new HttpError(403, 'The local backend answers only at its loopback address.');
}
