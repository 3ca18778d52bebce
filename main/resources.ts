// Where the build puts what the host loads.
import { join } from 'node:path';
import { app, type WebPreferences } from 'electron';

export function getResourcesPath(): string {
  return join(app.isPackaged ? process.resourcesPath : app.getAppPath(), 'resources');
}

export function getWindowIconPath(): string {
  return join(getResourcesPath(), 'icons', process.platform === 'win32' ? 'icon.ico' : 'icon.png');
}

/** A sandboxed page that reaches the host only through its bridge script. */
export function isolatedPage(bridge: 'main-window' | 'splash' | 'update-toast'): WebPreferences {
  return {
    preload: join(app.getAppPath(), 'bridge', `${bridge}-bridge.cjs`),
    contextIsolation: true,
    nodeIntegration: false,
    sandbox: true,
  };
}
