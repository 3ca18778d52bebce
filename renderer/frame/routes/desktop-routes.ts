import type { Routes } from '@angular/router';
import { FULLSCREEN, planned, webRoutes } from './web-routes';

/** Every address of the web portal, with the start page in place of the landing page. */
export const desktopRoutes: Routes = [
  planned('', 'Start', { data: FULLSCREEN }),
  ...webRoutes.filter(({ path }) => path !== ''),
];
