/*
 * Starts the web application with its root component and the web routes.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { createAppConfig } from './app/boot/app-config';
import { AppComponent } from './app/chrome/app-root';
import { webRoutes } from './app/routes/web-routes';
import { reportUncaughtErrors } from './frame/boot/global-error-handler';

// Error reporting is set up only after a successful start; a failed start goes to the console.
bootstrapApplication(AppComponent, createAppConfig(webRoutes)).then(reportUncaughtErrors, console.error);
