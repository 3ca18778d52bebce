/*
 * Replaces a stream's failure with an Error whose message can be shown, keeping the original as
 * its cause.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { catchError, type MonoTypeOperatorFunction } from 'rxjs';
import { isRecord } from '#shared/json';

/** Words the failure for the pages that convert lists. */
export function withConversionFailure<Answer>(): MonoTypeOperatorFunction<Answer> {
  return catchError((error: unknown) => {
    throw new Error(failureLine(error), { cause: error });
  });
}

function failureLine(error: unknown): string {
  if (error instanceof HttpErrorResponse) {
    // The body may be anything, so its message is used only if it is text. A failed connection has
    // status 0 and gets the fixed sentence.
    const { message } = isRecord(error.error) ? error.error : {};
    return `Some error: ${error.status}: ${typeof message === 'string' ? message : 'The service cannot be reached.'}`;
  }
  console.error('Oh no! Error:', error);
  return 'Error';
}
