import { ErrorHandler, inject } from '@angular/core';
import { catchError, type Observable, of } from 'rxjs';
import { explainedFailure } from '../api/failure-text';

/** For pages without messages of their own: a failure goes to the application's handler, and the answer is none. */
export function injectReportingFailure() {
  const errorHandler = inject(ErrorHandler);
  return <Answer>(outcome: string, request: Observable<Answer>): Observable<Answer | undefined> =>
    request.pipe(
      catchError((cause: unknown) => {
        try {
          errorHandler.handleError(explainedFailure(outcome, cause));
        } catch {
          // The handler throws again what it has shown.
        }
        return of(undefined);
      }),
    );
}
