/*
 * Sends a single HTTP or HTTPS request and resolves once the whole body has been read as text. Any
 * status resolves, so callers must check ok; connection errors and an aborted signal reject.
 */
import http from 'node:http';
import https from 'node:https';
import { text } from 'node:stream/consumers';

export interface HttpRequest {
  method?: 'GET' | 'POST' | 'DELETE';
  headers?: Record<string, string>;
  json?: object;
  signal?: AbortSignal;
}

export interface HttpAnswer {
  ok: boolean;
  status: number;
  statusText: string;
  body: string;
}

/** Not `fetch`, which gives up after five minutes: an import may take longer. */
export async function httpRequest(url: string, { method, headers, json, signal }: HttpRequest): Promise<HttpAnswer> {
  const response = await new Promise<http.IncomingMessage>((resolve, reject) => {
    // Without an agent to share, each request opens its own connection. Given headers are spread
    // last and may replace the content type.
    const options = {
      method,
      signal,
      agent: false,
      headers: json ? { 'Content-Type': 'application/json', ...headers } : headers,
    };
    (url.startsWith('https:') ? https : http)
      .request(url, options, resolve)
      .on('error', reject)
      .end(json && JSON.stringify(json));
  });
  const { statusCode: status = 0, statusMessage: statusText = '' } = response;
  // Redirects are not followed: a 302 comes back with ok false.
  return { ok: status >= 200 && status < 300, status, statusText, body: await text(response) };
}
