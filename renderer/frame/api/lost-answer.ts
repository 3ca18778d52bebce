import { HttpErrorResponse } from '@angular/common/http';
import { of, throwError } from 'rxjs';

/** The connection broke off, or something between page and server gave up. The change may be stored all the same. */
export function isUnanswered(cause: unknown): boolean {
  return cause instanceof HttpErrorResponse && [0, 502, 503, 504].includes(cause.status);
}

/** For rxjs' `retry`, where asking twice does no harm. */
export const ONCE_UNANSWERED = {
  count: 1,
  delay: (cause: unknown) => (isUnanswered(cause) ? of(cause) : throwError(() => cause)),
};

/** The answer to a change was lost, and so was that to the question of what has become of it. */
export class UnknownOutcome extends Error {}
