import { type ApplicationRef, ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { errorMessage } from '#shared/error-message';
import { PageLoader } from '../browser/page-loader';
import { LASTING } from '../dialogs/toast-service';
import { injectIsBrowser } from './runtime-tokens';

const EXTENSION_STACK = /(chrome|moz|safari|ms-browser)-extension:\/\//;
const DEVTOOLS_NOTICE = /debugging APIs are not available/i;
const RELOAD_QUESTION =
  'An error occurred while loading the page. You probably have to reload the page. Click OK and later press Ctrl+Shift+R on your keyboard.';

const reportOf = (message: string) => `Error: ${message}`;

@Injectable()
export class GlobalErrorHandler implements ErrorHandler {
  /** The toasts need the application, which needs this handler: they are looked up late. */
  private readonly injector = inject(Injector);
  private readonly pageLoader = inject(PageLoader);
  private readonly isBrowser = injectIsBrowser();
  private readonly justReported = new Set<unknown>();

  handleError(error: unknown): void {
    // What is thrown again below comes back as an uncaught error.
    if (this.justReported.has(error)) return;

    console.error('Global (custom) error handler caught an error:', error);
    const message = errorMessage(error ?? '');
    if (DEVTOOLS_NOTICE.test(message) || (error instanceof Error && EXTENSION_STACK.test(error.stack ?? ''))) return;

    if (this.isBrowser) this.report(error, message);
    throw error;
  }

  private report(error: unknown, message: string): void {
    const isLostModule = error instanceof TypeError && message.includes('dynamically imported module');
    if (isLostModule && confirm(RELOAD_QUESTION)) this.pageLoader.reload();

    this.justReported.add(error);
    setTimeout(() => this.justReported.delete(error), 100);

    console.error('Error details:', error);
    this.injector.get(ToastrService).error(reportOf(message), 'Error', {
      closeButton: true,
      ...LASTING,
      positionClass: 'toast-bottom-center',
    });
  }
}

/** Closes the notice of an error whose cause is gone. */
export function withdrawReport(toastr: ToastrService, error: unknown): void {
  const report = toastr.toasts.find(({ message }) => message === reportOf(errorMessage(error)));
  if (report) toastr.remove(report.toastId);
}

/** The framework sees only what is thrown within its own calls: not a timer's error, a stream's or a promise's. */
export function reportUncaughtErrors({ injector }: ApplicationRef): void {
  const handler = injector.get(ErrorHandler);
  window.addEventListener('unhandledrejection', ({ reason }) => handler.handleError(reason));
  // An event without an error is a notice of the browser's, such as the one about resize loops.
  window.addEventListener('error', ({ error }) => error && handler.handleError(error));
}
