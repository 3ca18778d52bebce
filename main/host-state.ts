import { EventEmitter } from 'node:events';
import type { BrowserWindow } from 'electron';
import type { HostMessages } from '#shared/desktop-channels';
import type { DesktopBackendManager } from './backend/backend-manager.ts';
import { computeAppPaths } from './settings/app-paths.ts';
import type { SplashWindowController } from './windows/splash-window.ts';

interface HostState {
  /** Absent before start-up and again once a quit has begun. */
  backend?: DesktopBackendManager;
  mainWindow?: BrowserWindow;
  splash?: SplashWindowController;
  /** The main window's page has reported ready, so what is sent to it arrives. */
  pageReady: boolean;
  /** The main window has been shown, and no failure screen since. */
  started: boolean;
  failureShown: boolean;
  /** The main window's page has been let go: nothing asks again. */
  leaving: boolean;
  quitting: boolean;
}

export const host: HostState = {
  pageReady: false,
  started: false,
  failureShown: false,
  leaving: false,
  quitting: false,
};

/** Computed once: a changed override takes effect at the next launch. */
export const appPaths = computeAppPaths();

/** Lets windows and imports ask for fresh menus, although the menus are built on them. */
export const hostEvents = new EventEmitter<{ 'recent-files-stale': [] }>();

export function liveMainWindow(): BrowserWindow | undefined {
  return host.mainWindow?.isDestroyed() ? undefined : host.mainWindow;
}

export function readyBackend(): DesktopBackendManager | undefined {
  return host.backend?.getStatus().state === 'ready' ? host.backend : undefined;
}

export function sendToMainWindow<Channel extends keyof HostMessages>(
  channel: Channel,
  payload: HostMessages[Channel],
): void {
  liveMainWindow()?.webContents.send(channel, payload);
}
