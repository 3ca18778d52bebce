/*
 * Builds the desktop's application configuration from the shared one. It passes the desktop
 * routes, providers that replace the web bindings, and its own HTTP interceptor. The providers are
 * placed after the shared ones, and for a token provided twice Angular takes the last.
 */
import { withInterceptors } from '@angular/common/http';
import { inject, provideAppInitializer } from '@angular/core';
import { backendBaseUrl } from '#shared/backend-access';
import {
  API_BASE_URL,
  APP_FEATURE_FLAGS,
  APP_RUNTIME_PLATFORM,
  DESKTOP_FEATURE_FLAGS,
} from '../../frame/boot/runtime-tokens';
import { LocalPreferences } from '../../frame/browser/local-preferences';
import { desktopBackendHeadersInterceptor } from '../../frame/runtime/desktop-token';
import { DesktopFileExporter, FileExporter } from '../../frame/runtime/file-exporter';
import { DesktopFileUrlResolver, FILE_URL_RESOLVER } from '../../frame/runtime/file-url-resolver';
import { DesktopLocalFileImporter, LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { DesktopIgvTrackResolver } from '../../genome/genome-browser/desktop-igv-track-resolver';
import { IGV_TRACK_RESOLVER } from '../../genome/genome-browser/igv-track-resolver';
import { desktopRoutes } from '../routes/desktop-routes';
import { createAppConfig } from './app-config';

function resolveDesktopApiBaseUrl(): string {
  // The address from the desktop bridge goes first. The optional chaining lets this run where
  // there is no window or no bridge, and || also passes over an empty address, so backendBaseUrl()
  // answers in these cases.
  return globalThis.window?.mirevoDesktop?.apiBaseUrl || backendBaseUrl();
}

/**
 * The third argument replaces the default list of HTTP features instead of adding to it, so
 * accountHeaderInterceptor is not installed here.
 */
export const desktopConfig = createAppConfig(
  desktopRoutes,
  [
    { provide: APP_RUNTIME_PLATFORM, useValue: 'desktop' },
    { provide: APP_FEATURE_FLAGS, useValue: DESKTOP_FEATURE_FLAGS },
    // The lock keeps the public off the list of samples, and a desktop has none.
    provideAppInitializer(() => inject(LocalPreferences).unlockSamplesPage()),
    { provide: API_BASE_URL, useFactory: resolveDesktopApiBaseUrl },
    { provide: LOCAL_FILE_IMPORTER, useClass: DesktopLocalFileImporter },
    { provide: FileExporter, useClass: DesktopFileExporter },
    { provide: FILE_URL_RESOLVER, useClass: DesktopFileUrlResolver },
    { provide: IGV_TRACK_RESOLVER, useClass: DesktopIgvTrackResolver },
  ],
  [withInterceptors([desktopBackendHeadersInterceptor])],
);
