import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { API_BASE_URL } from '../boot/runtime-tokens';
import { AppSignalStateService } from './app-signal-state-service';

/** Only for the portal: the desktop's one window always acts for whom the desktop acts for. */
export const accountHeaderInterceptor: HttpInterceptorFn = (request, next) => {
  const isWrite = request.method !== 'GET' && request.url.startsWith(inject(API_BASE_URL));
  return next(isWrite ? request.clone({ setHeaders: inject(AppSignalStateService).accountHeader() }) : request);
};
