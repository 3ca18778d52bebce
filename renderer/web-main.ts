import { bootstrapApplication } from '@angular/platform-browser';
import { createAppConfig } from './frame/boot/app-config';
import { reportUncaughtErrors } from './frame/boot/global-error-handler';
import { AppComponent } from './frame/chrome/app-root';
import { webRoutes } from './frame/routes/web-routes';

bootstrapApplication(AppComponent, createAppConfig(webRoutes)).then(reportUncaughtErrors, console.error);
