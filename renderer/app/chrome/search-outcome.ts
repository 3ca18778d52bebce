/*
 * Turns a search reply into one of three outcomes, told apart by kind, and words the failure of a
 * request.
 */
import type { NamedSample, ParsedQuery } from '#shared/api/variants';
import { contactFailureText } from '../../frame/api/app-api-service';

export type SearchOutcome =
  | { kind: 'found'; url: string }
  | { kind: 'several'; samples: NamedSample[] }
  | { kind: 'refused'; message: string };

const UNPROCESSED = 'Query could not be processed.';

/** Only the server's first reading of the text counts. */
export function searchOutcome(query: ParsedQuery | undefined): SearchOutcome {
  if (query?.type === 'UNKNOWN' || query?.type === 'ERROR') {
    const notRecognized = query.normalizedQuery ? `Query ${query.normalizedQuery} not recognized. ` : '';
    // Plus binds tighter than ||, so the general text appears only when both parts are empty.
    return { kind: 'refused', message: notRecognized + (query.errorMsg ?? '') || UNPROCESSED };
  }
  // Tested before url, since a reply can carry both.
  if (query?.samples) return { kind: 'several', samples: query.samples };
  return query?.url ? { kind: 'found', url: query.url } : { kind: 'refused', message: UNPROCESSED };
}

export function searchFailureText(text: string, { status, error }: { status: number; error: unknown }): string {
  // A 404 means the text was not understood; other failures use the shared wording.
  return status === 404 ? `Query "${text}" not recognized.` : contactFailureText(error);
}
