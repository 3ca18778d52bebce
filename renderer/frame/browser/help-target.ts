import { inject } from '@angular/core';
import { APP_RUNTIME_PLATFORM } from '../boot/runtime-tokens';

/**
 * The `target` of a link to the documentation from a screen that somebody is in the middle of. The desktop's host opens
 * no second window for a page of the application.
 */
export function injectHelpTarget(): '_blank' | undefined {
  return inject(APP_RUNTIME_PLATFORM) === 'web' ? '_blank' : undefined;
}
