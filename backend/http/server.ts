import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import type { Answer } from '#shared/api/endpoint';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import { ACCOUNT_HEADER, BACKEND_BASE_PATH, PAGE_HEADER } from '#shared/backend-access';
import { type Caller, checkAccount, checkRight } from './caller.ts';
import type { Door, Visit } from './door.ts';
import { fewAtOnce } from './few-at-once.ts';
import { HttpError } from './http-error.ts';
import { parseFields } from './parse-input.ts';
import { plainFailure } from './plain-failure.ts';
import { readBody } from './request-body.ts';
import type { Route } from './route.ts';
import { createRouter, type Router } from './router.ts';
import { turnToBegin } from './turn-to-begin.ts';

export interface RunningServer {
  port: number;
  close(): Promise<void>;
}

export interface ServerPlan {
  port: number;
  door: Door;
  routes: readonly Route[];
  /** Where uploads lie while their handlers run. */
  uploadDir: string;
  /** Makes nothing twice that a repeated attempt asks for. */
  attempts?: { once<Made>(caller: Caller, attempt: string, make: () => Made): Made };
}

/** A text is sent in one piece: as the stream of a `Response` it costs more than most answers take to find. */
type Reply = Response | { status: number; type: string; text: string };

const plainText = (text: string, status: number): Reply => ({ status, type: 'text/plain;charset=UTF-8', text });
const json = (value: unknown, status: number): Reply => ({
  status,
  type: 'application/json',
  text: JSON.stringify(value),
});

/** Beyond it the system drops them, and whoever was among a thousand others tries again only after seconds. */
const WAITING_CONNECTIONS = 4096;

export async function listen(plan: ServerPlan): Promise<RunningServer> {
  const router = createRouter(plan.routes);
  // The caller closes idle connections: closing them here races with its next request. An upload takes as long as it takes.
  const server = createServer({ keepAliveTimeout: 0, requestTimeout: 0 }, (request, response) => {
    answer(request, response, plan, router)
      .then((reply) => send(reply, response))
      .catch(() => response.destroy());
  });
  await once(server.listen(plan.port, '127.0.0.1', WAITING_CONNECTIONS), 'listening');
  const address = server.address();

  return {
    port: typeof address === 'object' && address ? address.port : plan.port,
    async close() {
      server.close().closeAllConnections();
      await once(server, 'close');
    },
  };
}

async function answer(
  request: IncomingMessage,
  response: ServerResponse,
  { door, uploadDir, attempts }: ServerPlan,
  router: Router,
): Promise<Reply> {
  const { headers, method = 'GET', socket } = request;
  const url = new URL(`http://backend${request.url}`);
  const sender = {
    source: door.source,
    ip: socket.remoteAddress,
    userAgent: headers['user-agent']?.slice(0, 500),
    page: headers[PAGE_HEADER.toLowerCase()]?.slice(0, 100).toString(),
  };
  const visit = { method, url, headers, port: socket.localPort ?? 0, client: sender };
  const abandoned = new AbortController();
  const { signal } = abandoned;
  response.once('close', () => response.writableFinished || abandoned.abort());
  let plainErrors = false;

  try {
    response.setHeaders(door.admit(visit));
    const ownAnswer = await door.answerItself(visit);
    if (ownAnswer) return ownAnswer;

    const match = findRoute(router, visit);
    let caller = match?.route.right === 'signature' ? undefined : door.identify(visit);
    const { route, params } = match ?? refuseUnknown(visit);
    const { endpoint } = route;
    const namedAccount = headers[ACCOUNT_HEADER.toLowerCase()];
    checkRight(caller, route.right);
    checkAccount(caller, route.right, namedAccount);
    plainErrors = endpoint.plainErrors ?? false;

    const uploadPath = join(uploadDir, randomUUID());
    // It ends after the removal below: a disk that the body has filled has room again to note the loss.
    using _ = caller && route.announced?.(caller, headers);
    try {
      const query = endpoint.query && parseFields(endpoint.query, url.searchParams);
      const body = await readBody(request, endpoint, uploadPath);
      // A body can be held back for days, until its sender has been shut out.
      if (endpoint.body) {
        caller = door.identify(visit);
        checkRight(caller, route.right);
        checkAccount(caller, route.right, namedAccount);
      }
      const answerHeaders = new Headers();
      const client = caller?.client ?? sender;
      const attempt = headers[ATTEMPT_HEADER.toLowerCase()]?.toString();
      const once = <Made>(make: () => Made): Made =>
        attempts && caller && attempt ? attempts.once(caller, `${method} ${url.pathname} ${attempt}`, make) : make();
      const asked = { caller, client, params, query, body, headers, answerHeaders, attempt, once, signal };
      const handle = () => route.handle(asked);
      // Exports take minutes, and have a line of their own.
      const line = route.isQuery && caller && `${caller.id} ${endpoint.answer.format}`;
      await turnToBegin(caller?.id);
      const result = await (line ? fewAtOnce(line, handle, signal) : handle());
      response.setHeaders(answerHeaders);
      return successResponse(result, endpoint.answer);
    } finally {
      if (endpoint.body?.kind === 'upload') await rm(uploadPath, { force: true });
    }
  } catch (error) {
    if (error instanceof HttpError) return failureResponse(error, plainErrors);
    if (!signal.aborted) console.error(`${method} ${url.pathname} failed:`, error);
    return failureResponse(plainFailure(error), plainErrors);
  }
}

function findRoute(router: Router, { method, url: { pathname } }: Visit) {
  if (!pathname.startsWith(`${BACKEND_BASE_PATH}/`)) return undefined;
  return router(method === 'HEAD' ? 'GET' : method, pathname.slice(BACKEND_BASE_PATH.length));
}

function refuseUnknown({ method, url: { pathname } }: Visit): never {
  if (!pathname.startsWith(`${BACKEND_BASE_PATH}/`)) throw new HttpError(404, 'There is nothing at this address.');
  console.warn(`Not offered: ${method} ${pathname}`);
  throw new HttpError(501, 'This version of Mirevo has nothing at this address.');
}

function successResponse(result: unknown, { format }: Answer): Reply {
  if (result instanceof Response) return result;
  if (result === undefined) return new Response(null, { status: 204 });
  return format === 'text' && typeof result === 'string' ? plainText(result, 200) : json(result, 200);
}

/** The pages read the sentence under three different names. */
function failureResponse({ status, message, extra }: HttpError, plain: boolean): Reply {
  return plain ? plainText(message, status) : json({ message, detail: message, error: message, ...extra }, status);
}

async function send(reply: Reply, response: ServerResponse): Promise<void> {
  // Nothing of a patient's goes into the browser's disk cache.
  response.setHeader('Cache-Control', 'no-store').setHeader('X-Content-Type-Options', 'nosniff');
  if (!(reply instanceof Response)) {
    response.statusCode = reply.status;
    response.setHeader('Content-Type', reply.type).end(reply.text);
    return;
  }
  response.setHeaders(reply.headers).writeHead(reply.status);
  if (reply.body && response.req.method !== 'HEAD') return pipeline(reply.body, response);
  response.end();
  await reply.body?.cancel();
}
