// Everything that differs between the desktop and the web portal is bound once, at boot, through tokens.
import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, InjectionToken, PLATFORM_ID } from '@angular/core';
import type { DesktopBridge } from '#shared/desktop-api';
import { environment } from './environment';

/**
 * Switches for what a runtime offers. Both sets below must name each flag, or they don't compile.
 */
export interface AppFeatureFlags {
  desktopRuntime: boolean;
  localGenomicFiles: boolean;
  cloudLogin: boolean;
  cloudAnnotations: boolean;
  s3Upload: boolean;
  googleDriveImport: boolean;
}

const WEB_FEATURE_FLAGS: AppFeatureFlags = {
  desktopRuntime: false,
  localGenomicFiles: false,
  cloudLogin: true,
  cloudAnnotations: true,
  s3Upload: true,
  googleDriveImport: true,
};

/**
 * Takes effect only where it is provided for APP_FEATURE_FLAGS, whose default is the web set. The
 * sets differ in local files, S3 upload and Drive import, besides the runtime flag itself.
 */
export const DESKTOP_FEATURE_FLAGS: AppFeatureFlags = {
  desktopRuntime: true,
  localGenomicFiles: true,
  cloudLogin: true,
  cloudAnnotations: true,
  s3Upload: false,
  googleDriveImport: false,
};

/** False during a server render. Call it where `inject` may be called. */
export function injectIsBrowser(): boolean {
  return isPlatformBrowser(inject(PLATFORM_ID));
}

export const API_BASE_URL = new InjectionToken<string>('API_BASE_URL', {
  // Runs only if nothing else is provided for the token. A server render has no page origin to
  // build on, so it takes the server's own address.
  factory: () => (injectIsBrowser() ? environment.apiUrl : environment.apiUrlOnServer),
});

export const DESKTOP_BRIDGE = new InjectionToken<DesktopBridge | null>('DESKTOP_BRIDGE', {
  // Null without a window, as in a server render, or where the window carries no mirevoDesktop.
  factory: () => inject(DOCUMENT).defaultView?.mirevoDesktop ?? null,
});

export const APP_FEATURE_FLAGS = new InjectionToken<AppFeatureFlags>('APP_FEATURE_FLAGS', {
  factory: () => WEB_FEATURE_FLAGS,
});

export const APP_RUNTIME_PLATFORM = new InjectionToken<'web' | 'desktop'>('APP_RUNTIME_PLATFORM', {
  factory: () => 'web',
});
