import { DestroyRef, ErrorHandler, inject, type Signal, signal } from '@angular/core';
import { causeText } from '../api/failure-text';

export interface Action<Args extends unknown[]> {
  /** Does nothing while the last run is under way, and never rejects. */
  run(...args: Args): Promise<void>;
  readonly isRunning: Signal<boolean>;
  /** What to tell the user about the last run, for `<app-inline-error>`; empty unless it failed. */
  readonly failure: Signal<string>;
  readonly clearFailure: () => void;
}

/**
 * Something that the user sets off and that can fail: a save, a delete. What follows a success belongs in `work`.
 * `failed` says what did not happen and is followed by the cause; as a function it gives the whole text.
 */
export function action<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
  failed: string | ((cause: unknown) => string) = '',
): Action<Args> {
  const owner = inject(DestroyRef);
  const errorHandler = inject(ErrorHandler);
  const isRunning = signal(false);
  const failure = signal('');

  async function run(...args: Args): Promise<void> {
    if (isRunning()) return;
    isRunning.set(true);
    failure.set('');
    try {
      await work(...args);
    } catch (cause) {
      const text = typeof failed === 'string' ? `${failed} ${causeText(cause)}`.trim() : failed(cause);
      // Whoever has left the screen meanwhile must still learn that it did not work.
      if (owner.destroyed) errorHandler.handleError(new Error(text, { cause }));
      else console.error(text, cause);
      failure.set(text);
    } finally {
      isRunning.set(false);
    }
  }

  return { run, isRunning, failure, clearFailure: () => failure.set('') };
}
