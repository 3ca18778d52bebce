import type { Routes } from '@angular/router';
import { FULLSCREEN } from '../../frame/boot/fullscreen';
import { webRoutes } from './web-routes';

/** Every address of the web portal, with the start page in place of the landing page. */
export const desktopRoutes: Routes = [
  {
    path: '',
    title: 'Mirevo',
    data: FULLSCREEN,
    loadComponent: async () => (await import('../../workspace/home/desktop-home')).DesktopHomeComponent,
  },
  ...webRoutes.filter(({ path }) => path !== ''),
];
