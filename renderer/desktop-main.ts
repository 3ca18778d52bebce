import { bootstrapApplication } from '@angular/platform-browser';
import { desktopConfig } from './frame/boot/desktop-config';
import { reportUncaughtErrors } from './frame/boot/global-error-handler';
import { AppComponent } from './frame/chrome/app-root';

bootstrapApplication(AppComponent, desktopConfig).then(
  (application) => {
    console.log('[desktop-renderer] bootstrap complete');
    reportUncaughtErrors(application);
  },
  (error: unknown) => console.error('[desktop-renderer] bootstrap failed', error),
);
