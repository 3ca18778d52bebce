import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { pipeline } from 'node:stream/promises';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { errorMessage } from '#shared/error-message';
import type { Settings } from '../settings.ts';
import { checkCaller, checkToken, crossOriginHeaders, preflightResponse } from './access.ts';
import { HttpError } from './http-error.ts';
import { readBody } from './request-body.ts';
import { matchRoute, type Route } from './route.ts';

export interface RunningServer {
  port: number;
  close(): Promise<void>;
}

type ServerSettings = Pick<Settings, 'port' | 'token' | 'allowedOrigins'>;

export async function listen(settings: ServerSettings, routes: readonly Route[]): Promise<RunningServer> {
  // The caller closes idle connections: closing them here races with its next request.
  const server = createServer({ keepAliveTimeout: 0 }, (request, response) => {
    answer(request, response, settings, routes)
      .then((reply) => send(reply, response))
      .catch(() => response.destroy());
  });
  await once(server.listen(settings.port, '127.0.0.1'), 'listening');
  const address = server.address();

  return {
    port: typeof address === 'object' && address ? address.port : settings.port,
    async close() {
      server.close().closeAllConnections();
      await once(server, 'close');
    },
  };
}

async function answer(
  request: IncomingMessage,
  response: ServerResponse,
  settings: ServerSettings,
  routes: readonly Route[],
): Promise<Response> {
  const { headers, method = 'GET' } = request;
  const { pathname, searchParams: query } = new URL(`http://backend${request.url}`);
  const abandoned = new AbortController();
  response.once('close', () => response.writableFinished || abandoned.abort());
  let plainErrors = false;

  try {
    checkCaller(headers, settings.allowedOrigins);
    if (headers.origin) response.setHeaders(crossOriginHeaders(headers.origin));
    if (method === 'OPTIONS') return preflightResponse();
    checkToken(headers, query, settings.token);

    if (!pathname.startsWith(`${BACKEND_BASE_PATH}/`)) throw new HttpError(404, 'There is nothing at this address.');
    const match = matchRoute(routes, method === 'HEAD' ? 'GET' : method, pathname.slice(BACKEND_BASE_PATH.length));
    if (!match) {
      console.warn(`Not offered: ${method} ${pathname}`);
      throw new HttpError(501, 'The local backend does not offer this yet.');
    }
    const { route, params } = match;
    plainErrors = route.plainErrors ?? false;

    const body = await readBody(request, route.maxBodyBytes);
    const result = await route.handle({ params, query, headers, body, signal: abandoned.signal });
    if (result instanceof Response) return result;
    return result === undefined ? new Response(null, { status: 204 }) : Response.json(result);
  } catch (error) {
    if (error instanceof HttpError) return failureResponse(error, plainErrors);
    if (!abandoned.signal.aborted) console.error(`${method} ${pathname} failed:`, error);
    return failureResponse(new HttpError(500, `The local backend failed: ${errorMessage(error)}`), plainErrors);
  }
}

function failureResponse({ status, message, extra }: HttpError, plain: boolean): Response {
  return plain ? new Response(message, { status }) : Response.json({ detail: message, message, ...extra }, { status });
}

async function send(reply: Response, response: ServerResponse): Promise<void> {
  // Nothing of a patient's goes into the browser's disk cache.
  response.setHeader('Cache-Control', 'no-store').setHeader('X-Content-Type-Options', 'nosniff');
  response.setHeaders(reply.headers).writeHead(reply.status);
  if (reply.body && response.req.method !== 'HEAD') return pipeline(reply.body, response);
  response.end();
  await reply.body?.cancel();
}
