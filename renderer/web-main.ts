import { bootstrapApplication } from '@angular/platform-browser';
import { createAppConfig } from './frame/boot/app-config';
import { AppComponent } from './frame/chrome/app-root';
import { webRoutes } from './frame/routes/web-routes';

bootstrapApplication(AppComponent, createAppConfig(webRoutes)).catch(console.error);
