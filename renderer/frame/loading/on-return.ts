import { DOCUMENT, inject, type Resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom, from, fromEvent, type ObservableInput } from 'rxjs';
import { isSame } from '#shared/merged';
import { injectIsBrowser } from '../boot/runtime-tokens';

/** When the user comes back to this window, others may have changed what it shows. */
export function onReturn(readAgain: () => void): void {
  const window = injectIsBrowser() && inject(DOCUMENT).defaultView;
  if (window) fromEvent(window, 'focus').pipe(takeUntilDestroyed()).subscribe(readAgain);
}

interface SharedRecord<Value> {
  /** Undefined while it loads and when it has failed to: then there is nothing to bring up to date. */
  shown: () => Value | undefined;
  read: () => ObservableInput<Value>;
  show: (stored: Value) => void;
}

/**
 * Keeps a shared record up to date: it is read on every return to this window, and when the result is called, as after
 * a clash. Nothing is redrawn unless it has changed, nor taken away when the reading fails.
 */
export function keepUpToDate<Value>({ shown, read, show }: SharedRecord<Value>): () => Promise<void> {
  async function readAgain(): Promise<void> {
    const before = shown();
    if (before === undefined) return;
    const stored = await firstValueFrom(from(read())).catch(() => before);
    // A change of the user's own may have come first, and be missing from this answer.
    if (shown() === before && !isSame(before, stored)) show(stored);
  }
  onReturn(() => void readAgain());
  return readAgain;
}

/** For `shown`. */
export function valueIn<Value>(resource: Resource<Value>): Value | undefined {
  return resource.isLoading() || !resource.hasValue() ? undefined : resource.value();
}
