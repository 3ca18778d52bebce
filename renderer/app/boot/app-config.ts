import {
  type HttpFeature,
  type HttpFeatureKind,
  provideHttpClient,
  withInterceptors,
  withXhr,
} from '@angular/common/http';
import { type ApplicationConfig, ErrorHandler } from '@angular/core';
import { provideClientHydration, withNoHttpTransferCache } from '@angular/platform-browser';
import {
  provideRouter,
  type Route,
  type Routes,
  TitleStrategy,
  UrlSerializer,
  withComponentInputBinding,
  withInMemoryScrolling,
  withRouterConfig,
} from '@angular/router';
import { provideToastr } from 'ngx-toastr';
import { AppUrlSerializer } from './app-url-serializer';
import { GlobalErrorHandler } from '../../frame/boot/global-error-handler';
import { provideTooltips } from '../../frame/boot/tooltips';
import { mayLeaveScreen } from '../../frame/browser/leave-guard';
import { FileExporter, WebFileExporter } from '../../frame/runtime/file-exporter';
import { FILE_URL_RESOLVER, PresignFileUrlResolver } from '../../frame/runtime/file-url-resolver';
import { LOCAL_FILE_IMPORTER, WebLocalFileImporter } from '../../frame/runtime/local-file-importer';
import { accountHeaderInterceptor } from '../../frame/session/account-header';
import { IGV_TRACK_RESOLVER, WebIgvTrackResolver } from '../../genome/genome-browser/igv-track-resolver';
import { PageTitles } from '../routes/page-titles';
import { provideGenePanelDialog } from './gene-panel-dialog';

/** The web portal's configuration. Another runtime replaces bindings through its own providers, which come last. */
export function createAppConfig(
  routes: Routes,
  extraProviders: ApplicationConfig['providers'] = [],
  httpFeatures: HttpFeature<HttpFeatureKind>[] = [withInterceptors([accountHeaderInterceptor])],
): ApplicationConfig {
  return {
    providers: [
      provideRouter(
        routes.map(guarded),
        // When the user stays after "Back", the history stays too.
        withRouterConfig({ canceledNavigationResolution: 'computed' }),
        // Otherwise an input's default is overwritten when the address does not name it.
        withComponentInputBinding({ unmatchedInputBehavior: 'undefinedIfStale' }),
        withInMemoryScrolling({ scrollPositionRestoration: 'top', anchorScrolling: 'enabled' }),
      ),
      // `HttpClientWrapperService` decides which answers are handed over.
      provideClientHydration(withNoHttpTransferCache()),
      { provide: ErrorHandler, useClass: GlobalErrorHandler },
      { provide: FILE_URL_RESOLVER, useClass: PresignFileUrlResolver },
      { provide: IGV_TRACK_RESOLVER, useClass: WebIgvTrackResolver },
      { provide: LOCAL_FILE_IMPORTER, useClass: WebLocalFileImporter },
      { provide: FileExporter, useClass: WebFileExporter },
      // Only XHR reports the progress of an upload. A server passes `withFetch()`, which comes later and wins.
      provideHttpClient(withXhr(), ...httpFeatures),
      { provide: UrlSerializer, useClass: AppUrlSerializer },
      { provide: TitleStrategy, useExisting: PageTitles },
      provideToastr({
        timeOut: 120_000,
        toastClass: 'ngx-toastr toast-timed',
        positionClass: 'toast-bottom-right',
        preventDuplicates: true,
        // Two changes that fail for one reason are two failures.
        includeTitleDuplicates: true,
        closeButton: true,
        newestOnTop: true,
      }),
      provideTooltips(),
      provideGenePanelDialog(),
      extraProviders,
    ],
  };
}

/** Any screen may hold a form that was begun. */
function guarded({ children, ...route }: Route): Route {
  return {
    ...route,
    ...(route.loadComponent && { canDeactivate: [mayLeaveScreen] }),
    ...(children && { children: children.map(guarded) }),
  };
}
