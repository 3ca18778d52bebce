import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { computed, linkedSignal, type Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { catchError, from, map, type ObservableInput, of } from 'rxjs';
import { causeText, isRefusal } from '../../frame/api/failure-text';

export interface TrackState<Item> {
  items: readonly Item[];
  /** The answer comes from part of a data set. */
  note?: string;
  /** Why there is no such data here; it stands in place of the track. */
  unavailable?: string;
  /** Why the last load failed; the items are still those of the window before. */
  failure?: string;
}

export interface HeldTrack<Item> {
  readonly state: Signal<TrackState<Item>>;
  readonly items: Signal<readonly Item[]>;
  readonly isLoading: Signal<boolean>;
  reload(): void;
}

export const sameValues = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** Panning does not ask again and again, but a file that was installed or has finished loading is noticed. */
const UNAVAILABLE_FOR_MS = 60_000;
const EMPTY: TrackState<never> = { items: [] };

/**
 * One track's items, which stay while the next window of the same subject loads. Only the newest request counts, and
 * nothing of one subject is ever held under the name of another. The subject is the chromosome, unless `subjectOf` differs.
 */
export function heldTrack<Request extends { chr: string }, Item>(
  shownSubject: () => string,
  request: () => Request | undefined,
  load: (request: Request) => ObservableInput<TrackState<Item>>,
  subjectOf = ({ chr }: Request) => chr,
): HeldTrack<Item> {
  type Answer = TrackState<Item> & { subject: string };
  let refusal: (Answer & { until: number }) | undefined;

  const answer = rxResource({
    params: computed(request, { equal: sameValues }),
    stream: ({ params }) => {
      const subject = subjectOf(params);
      if (refusal?.subject === subject && Date.now() < refusal.until) return of(refusal);
      return from(load(params)).pipe(
        map((state): Answer => ({ ...state, subject })),
        catchError((cause: unknown) => {
          if (!isLasting(cause)) {
            console.error('Error fetching a track:', cause);
            return of<Answer>({ subject, items: [], failure: causeText(cause) });
          }
          const unavailable = causeText(cause, 'This is not available here.');
          refusal = { subject, items: [], unavailable, until: Date.now() + UNAVAILABLE_FOR_MS };
          return of(refusal);
        }),
      );
    },
  });

  const state = linkedSignal<{ subject: string; next: Answer | undefined; isIdle: boolean }, TrackState<Item>>({
    source: () => ({ subject: shownSubject(), next: answer.value(), isIdle: answer.status() === 'idle' }),
    computation: ({ subject, next, isIdle }, last) => {
      const kept: TrackState<Item> = last?.source.subject === subject ? last.value : EMPTY;
      // What is not installed stays so in a window too wide to ask for it.
      if (isIdle) return { ...EMPTY, unavailable: kept.unavailable };
      if (next?.subject !== subject) return kept;
      return next.failure ? { ...kept, unavailable: undefined, failure: next.failure } : next;
    },
  });

  return { state, items: computed(() => state().items), isLoading: answer.isLoading, reload: () => answer.reload() };
}

/** Another window would get the same answer. */
export function isLasting(cause: unknown): boolean {
  return isRefusal(cause) || (cause instanceof HttpErrorResponse && cause.status === HttpStatusCode.NotImplemented);
}
