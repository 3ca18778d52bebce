/*
 * Turns a declared endpoint and its typed arguments into a real `fetch`. Both returned functions
 * go through `send`, which has `outgoing` build path, query and body. `attempt` hands over the raw
 * response, while `call` fails the test on an error status and reads the body in the format that
 * the endpoint declares.
 */
import assert from 'node:assert/strict';
import type { AnswerOf, Endpoint } from '#shared/api/endpoint';
import { outgoing, queryString, type AnyRequest, type CallArguments } from '#shared/api/outgoing';

interface Options {
  headers?: Record<string, string>;
}

/** Sends declared requests as the page does, each with these credentials. */
export function testClient(url: (path: string) => string, credentials: Record<string, string> = {}) {
  function send(endpoint: Endpoint, request?: AnyRequest & Options): Promise<Response> {
    const { path, query, body } = outgoing(endpoint, request);
    // Headers of the single request are spread last, so they replace a credential of the same
    // name. An undefined body stays undefined through `JSON.stringify`, and none is sent.
    return fetch(url(path + queryString(query)), {
      method: endpoint.method,
      headers: { ...credentials, ...request?.headers },
      body: body instanceof FormData || typeof body === 'string' ? body : JSON.stringify(body),
    });
  }

  /** The response, whatever its status. */
  function attempt<E extends Endpoint>(endpoint: E, ...request: CallArguments<E, Options>): Promise<Response>;
  function attempt(endpoint: Endpoint, request?: AnyRequest & Options): Promise<Response> {
    return send(endpoint, request);
  }

  /** The answer of a request that must succeed. */
  function call<E extends Endpoint>(endpoint: E, ...request: CallArguments<E, Options>): Promise<AnswerOf<E>>;
  async function call(endpoint: Endpoint, request?: AnyRequest & Options): Promise<unknown> {
    const response = await send(endpoint, request);
    if (!response.ok) assert.fail(`${endpoint.path} answered ${response.status}: ${await response.text()}`);
    // A 204 has no body, and parsing it as JSON would throw.
    return response.status === 204 ? undefined : response[endpoint.answer.format]();
  }

  return { call, attempt };
}
