/*
 * Turns a failed gene request into the title and detail of an error page. knownProblem has texts
 * for a handful of statuses and returns undefined for the rest, which otherProblem can then word
 * from the failure itself. Both give a Problem, so a page can show either in the same way.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { causeText } from '../../frame/api/failure-text';
import type { Problem } from '../../frame/widgets/error-page';

export const NOT_RECOGNIZED: Problem = { status: 400, title: 'Bad request', detail: 'Gene not recognized.' };

/** The failures that have words of their own. A server render answers with the same status. */
export function knownProblem(status: number, query: string): Problem | undefined {
  const checkFormat = 'Please check if it has supported format.';
  const texts: Record<number, [title: string, detail: string]> = {
    500: ['Server error', 'Try again later and/or let us know what happened.'],
    404: ['Not found', `Your query "${query}" is not recognized. ${checkFormat}`],
    400: ['Bad request', `Your query "${query}" is not correct. ${checkFormat} Check genome version.`],
    503: ['Service unavailable', 'Server temporarily unavailable, try again later and/or let us know what happened.'],
    429: ['Too many requests', 'You have made too many requests. Please log in and try again.'],
  };
  // A status without texts gives an empty list, so title is undefined: 502 ends as undefined here
  // and as "Some error: 502" in otherProblem.
  const [title, detail] = texts[status] ?? [];
  return title ? { status, title, detail } : undefined;
}

export function otherProblem(failure: HttpErrorResponse): Problem {
  const { status } = failure;
  // Without an answer the status is 0.
  const title = status ? `Some error: ${status}` : 'No answer';
  return { status, title, detail: causeText(failure, 'An unexpected error occurred.') };
}
