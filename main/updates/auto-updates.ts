/*
 * Connects the update flow to Electron's windows and menus and to electron-updater. The flow is
 * built at most once, by the first call that finds updates usable, and later calls share its
 * promise. From then on it is driven by one delayed automatic check, by the menu item and by the
 * buttons of the toast.
 */
import { app, Notification, type MenuItemConstructorOptions } from 'electron';
import { showMessage } from '../dialogs.ts';
import { onPageMessage } from '../page-channels.ts';
import { createUpdateFlow, type ReleaseUpdater, type UpdateFlow, type UpdateScreens } from './update-flow.ts';
import { closeUpdateToast, showUpdateToast } from './update-toast-window.ts';

const FIRST_CHECK_DELAY_MS = 5000;

const screens: UpdateScreens = {
  showToast: showUpdateToast,
  closeToast: closeUpdateToast,
  // Not awaited, so the flow goes on while the dialog is open.
  showDialog: (type, title, message) => void showMessage({ type, title, message }),
  notify: (title, body) => {
    if (Notification.isSupported()) new Notification({ title, body, silent: true }).show();
  },
};

let configured: Promise<UpdateFlow> | undefined;

function canUseAutoUpdater(): boolean {
  return app.isPackaged && process.env.MIREVO_DISABLE_AUTO_UPDATE !== '1';
}

function connectUpdater(updater: ReleaseUpdater): UpdateFlow {
  const flow = createUpdateFlow(updater, screens, app.getVersion());
  // These listeners stay for the life of the process, so connecting twice would run every choice
  // twice; `configured` prevents that. The flow's actions take no parameters and ignore the window
  // they are passed.
  onPageMessage('update-toast:skip', 'toast', flow.skip);
  onPageMessage('update-toast:later', 'toast', flow.later);
  onPageMessage('update-toast:install-on-quit', 'toast', flow.installOnQuit);
  setTimeout(() => void flow.check(false), FIRST_CHECK_DELAY_MS);
  return flow;
}

/** The updater takes its feed from the package it is shipped in, so only a packaged application loads it. */
export async function configureAutoUpdates(): Promise<UpdateFlow | undefined> {
  if (!canUseAutoUpdater()) return undefined;
  // The promise is stored before the library has loaded, so a menu click in the meantime waits for
  // the same flow and does not build a second one.
  configured ??= import('electron-updater').then((library) => connectUpdater(library.default.autoUpdater));
  return configured;
}

async function checkForUpdates(): Promise<void> {
  const flow = await configureAutoUpdates();
  if (flow) await flow.check(true);
  else
    screens.showDialog('info', 'Updates unavailable', 'Updates are available only in a packaged Mirevo Desktop app.');
}

export function createUpdateMenuItems(): MenuItemConstructorOptions[] {
  return [{ label: 'Check for Updates...', enabled: canUseAutoUpdater(), click: () => void checkForUpdates() }];
}
