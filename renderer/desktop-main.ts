import { ErrorHandler } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { desktopConfig } from './frame/boot/desktop-config';
import { AppComponent } from './frame/chrome/app-root';

bootstrapApplication(AppComponent, desktopConfig).then(
  ({ injector }) => {
    console.log('[desktop-renderer] bootstrap complete');
    const errorHandler = injector.get(ErrorHandler);
    window.addEventListener('unhandledrejection', ({ reason }) => errorHandler.handleError(reason));
  },
  (error: unknown) => console.error('[desktop-renderer] bootstrap failed', error),
);
