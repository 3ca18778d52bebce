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

/** What is shown of a record that got no answer. */
const FAILED = Symbol('failed');

interface SharedRecord<Value> {
  /** Undefined while it loads, when there is nothing to bring up to date. */
  shown: () => Value | typeof FAILED | undefined;
  read: () => ObservableInput<Value>;
  show: (stored: Value) => void;
}

/**
 * Keeps a shared record up to date: it is read on every return to this window, and when the result is called, as after
 * a clash. Nothing is redrawn unless it has changed, nor taken away when the reading fails. The result's answer is whether
 * the record on the screen is the stored one.
 */
export function keepUpToDate<Value>({ shown, read, show }: SharedRecord<Value>): () => Promise<boolean> {
  async function readAgain(): Promise<boolean> {
    const before = shown();
    if (before === undefined) return false;
    const stored = await firstValueFrom(from(read())).catch((): typeof FAILED => FAILED);
    if (stored === FAILED) return false;
    // A change of the user's own may have come first, and be missing from this answer.
    if (shown() === before && (before === FAILED || !isSame(before, stored))) show(stored);
    return true;
  }
  onReturn(() => void readAgain());
  return readAgain;
}

/** For `shown`. */
export function valueIn<Value>(resource: Resource<Value>): Value | typeof FAILED | undefined {
  if (resource.status() === 'error') return FAILED;
  return resource.isLoading() || !resource.hasValue() ? undefined : resource.value();
}
