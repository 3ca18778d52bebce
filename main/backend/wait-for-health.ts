import { setTimeout as pause } from 'node:timers/promises';
import { errorMessage } from '#shared/error-message';
import { httpRequest } from './http-request.ts';

const PAUSE_MS = 750;
/** A backend that accepts and never answers must not keep the splash for ever. */
const ATTEMPT_LIMIT_MS = 5000;

/** Asks again after each pause, and once without one: when `listens` is aborted, because the backend says that it listens. */
export async function waitForHealth(
  url: string,
  headers: Record<string, string>,
  limitMs: number,
  cancel: AbortSignal,
  listens: AbortSignal,
): Promise<void> {
  let wakers = [cancel, listens];
  const limit = AbortSignal.timeout(limitMs);
  let lastError = '';
  while (!limit.aborted) {
    const attempt = AbortSignal.timeout(Math.min(ATTEMPT_LIMIT_MS, limitMs));
    try {
      const answer = await httpRequest(url, { headers, signal: AbortSignal.any([cancel, attempt]) });
      if (answer.ok) return;
      lastError = `${answer.status} ${answer.statusText}`;
    } catch (error) {
      lastError = attempt.aborted ? 'no answer' : errorMessage(error);
    }
    await pause(PAUSE_MS, undefined, { signal: AbortSignal.any(wakers) }).catch(() => cancel.throwIfAborted());
    if (listens.aborted) wakers = [cancel];
  }
  throw new Error(`Backend health check failed at ${url}: ${lastError}`);
}
