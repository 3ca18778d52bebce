import { HttpErrorResponse } from '@angular/common/http';
import { causeText, failureText } from '../frame/api/failure-text';
import type { Problem } from '../frame/widgets/error-page';

/** The service's own reason for a refusal, such as another reference base: the format is not always to blame. */
export function refusalReason(failure: unknown): string {
  return failure instanceof HttpErrorResponse && [400, 404].includes(failure.status) ? causeText(failure, '') : '';
}

/** What to tell the user about a variant search that failed. */
export function searchProblem(failure: unknown, query: string): Problem {
  if (!(failure instanceof HttpErrorResponse)) return { title: 'Variant not recognized' };
  const { status, error } = failure;
  const known: Record<number, Problem> = {
    400: {
      title: 'Bad request',
      detail: `Your query "${query}" is not correct. Please check if it has supported format, genome version is correct etc.`,
    },
    404: {
      title: 'Variant not found',
      detail: `Your query "${query}" is not recognized. Please check if it has supported format.`,
    },
    429: {
      title: 'Too many requests',
      detail: 'You have made too many requests in a short time. Please log in and try again.',
    },
    500: { title: 'Internal server error', detail: 'Try again later and/or let us know what happened.' },
    503: {
      title: 'Service unavailable',
      detail: 'Server temporarily unavailable, try again later and/or let us know what happened.',
    },
  };
  if (known[status]) return { status, ...known[status] };
  return {
    // Without an answer the status is 0.
    title: status ? `Some error: ${status}` : 'No answer',
    detail: failureText({ status, error }, '', ['message', 'detail']) || undefined,
  };
}
