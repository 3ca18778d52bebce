import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { isRecord } from '#shared/json';

/** What to tell the user about a failed request: the server's own words if it sent any, else the error's. */
export function failureText(failure: unknown, fallback: string, members = ['detail', 'message']): string {
  if (!isRecord(failure)) return fallback;
  if (failure['status'] === 0) return 'The server did not answer. Please try again.';
  const body = isRecord(failure['error']) ? failure['error'] : {};
  const texts = [...members.map((member) => body[member]), failure['message']];
  return texts.find((text): text is string => typeof text === 'string' && text !== '') ?? fallback;
}

/** As `failureText`, but never the "Http failure response for …" of a server that gave no reason. */
export function causeText(failure: unknown, fallback = 'Please try again.'): string {
  const isAnswer = failure instanceof HttpErrorResponse;
  return failureText(isAnswer ? { status: failure.status, error: failure.error } : failure, fallback);
}

/** For the application's error handler, which shows an error's message: what did not happen, then why. */
export function explainedFailure(outcome: string, cause: unknown): Error {
  return new Error(`${outcome} ${causeText(cause)}`, { cause });
}

/** The server has no such thing, or none for this visitor. What it did not answer about may well be there. */
export function isAbsent(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && [400, 401, 403, 404].includes(failure.status);
}

/** The visitor is not signed in, or not allowed. */
export function isRefusal(failure: unknown): boolean {
  const status = failure instanceof HttpErrorResponse ? failure.status : undefined;
  return status === HttpStatusCode.Unauthorized || status === HttpStatusCode.Forbidden;
}
