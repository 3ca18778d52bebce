import { DOCUMENT, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { injectIsBrowser } from '../boot/runtime-tokens';

/**
 * Reads a shared record again when the user comes back to this window: others may have changed it meanwhile. Give the
 * resource `equal: isSame`, so that an unchanged answer redraws nothing.
 */
export function onReturn(readAgain: () => void): void {
  const window = injectIsBrowser() && inject(DOCUMENT).defaultView;
  if (window) fromEvent(window, 'focus').pipe(takeUntilDestroyed()).subscribe(readAgain);
}
