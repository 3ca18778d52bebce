import type { Route } from '@angular/router';
import { FULLSCREEN } from '../../frame/boot/fullscreen';

export const workspaceRoute: Route = {
  path: 'workspace/:wid',
  loadComponent: async () => (await import('./workspace-shell')).WorkspaceShell,
  data: FULLSCREEN,
  // No screens of their own: they carry the parameters that the shell reads.
  children: [
    { path: ':editorType/:sourceId', data: FULLSCREEN, children: [] },
    { path: ':editorType', data: FULLSCREEN, children: [] },
    { path: '', redirectTo: 'overview', pathMatch: 'full' },
  ],
};
