/*
 * Starts the application with the desktop configuration. Uncaught errors are reported only once it
 * runs, since that needs the started application; a failed start is logged.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { desktopConfig } from './app/boot/desktop-config';
import { AppComponent } from './app/chrome/app-root';
import { reportUncaughtErrors } from './frame/boot/global-error-handler';

bootstrapApplication(AppComponent, desktopConfig).then(
  (application) => {
    console.log('[desktop-renderer] bootstrap complete');
    reportUncaughtErrors(application);
  },
  (error: unknown) => console.error('[desktop-renderer] bootstrap failed', error),
);
