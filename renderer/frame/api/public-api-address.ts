import { inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map, of } from 'rxjs';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { ApiService } from './api-service';

/**
 * What "/api-public/…" follows in the users' own programs. On the desktop those come in by the web door, since the one
 * of the page's own requests admits nobody else.
 */
export function publicApiAddress() {
  const api = inject(ApiService);
  const baseUrl = inject(API_BASE_URL);
  const isDesktop = inject(DESKTOP_BRIDGE) !== null;
  return rxResource({
    stream: () =>
      isDesktop ? api.getDesktopEnvironment().pipe(map(({ host }) => host + BACKEND_BASE_PATH)) : of(baseUrl),
  });
}
