import { effect, untracked } from '@angular/core';
import { injectIsBrowser } from '../frame/boot/runtime-tokens';

/** Loads for every sample that the address names; a server that renders the page loads nothing. */
export function followSampleId(sampleId: () => string | undefined, load: (id: string) => void): void {
  if (!injectIsBrowser()) return;
  effect(() => {
    const id = sampleId();
    if (id) untracked(() => load(id));
  });
}
