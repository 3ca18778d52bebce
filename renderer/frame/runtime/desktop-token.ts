import type { HttpInterceptorFn } from '@angular/common/http';
import { inject, InjectionToken } from '@angular/core';
import { from, switchMap } from 'rxjs';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import type { DesktopBridge } from '#shared/desktop-api';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';

/** Asked of the host once per page load, by the first request that needs it. */
const BACKEND_HEADERS = new InjectionToken('BACKEND_HEADERS', {
  factory: async () => (await inject(DESKTOP_BRIDGE)?.getBackendHeaders()) ?? {},
});

export const desktopBackendHeadersInterceptor: HttpInterceptorFn = (request, next) => {
  const baseUrl = inject(DESKTOP_BRIDGE)?.apiBaseUrl;
  if (!baseUrl || !request.url.startsWith(baseUrl)) return next(request);
  return from(inject(BACKEND_HEADERS)).pipe(switchMap((setHeaders) => next(request.clone({ setHeaders }))));
};

/** For addresses that the browser engine loads by itself, where no header can be set. Never log the result. */
export async function withDesktopToken(address: string, bridge: DesktopBridge | null): Promise<string> {
  const token = (await bridge?.getBackendHeaders())?.[DESKTOP_TOKEN_HEADER];
  return token ? `${address}${address.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}` : address;
}
