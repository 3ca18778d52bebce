import { inject } from '@angular/core';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { environment } from './environment';
import { API_BASE_URL, APP_RUNTIME_PLATFORM } from './runtime-tokens';

/** What "/api-public/…" follows in the users' own programs. The desktop's backend admits only its own window. */
export function injectPublicApiUrl(): string {
  const isDesktop = inject(APP_RUNTIME_PLATFORM) === 'desktop';
  return isDesktop ? environment.publicApiUrl + BACKEND_BASE_PATH : inject(API_BASE_URL);
}
