import type { DesktopBridge } from '#shared/desktop-api';
import { isRecord, parseJson } from '#shared/json';

/** A request to the local backend that does not go through the HTTP client, and so carries the token itself. */
export async function backendFetch(
  bridge: DesktopBridge,
  path: string,
  method = 'GET',
  body?: object,
): Promise<Response> {
  const headers = { ...(body && { 'Content-Type': 'application/json' }), ...(await bridge.getBackendHeaders()) };
  return fetch(bridge.apiBaseUrl + path, { method, headers, ...(body && { body: JSON.stringify(body) }) });
}

export async function describeFetchError(answer: Response, fallback: string): Promise<string> {
  const text = await answer.text().catch(() => '');
  const body = parseJson(text);
  if (isRecord(body) && typeof body['message'] === 'string' && body['message']) return body['message'];
  return `${fallback} (${answer.status})${text ? `: ${text}` : '.'}`;
}
