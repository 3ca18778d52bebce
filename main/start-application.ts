/*
 * Takes the application from launch to a usable main window. A splash covers the wait while the
 * settings and directories are checked, the backend starts and the page loads. An error thrown on
 * the way ends in the failure screen as a startup failure, while later backend errors arrive
 * through the status listener. The steps share `host`, which holds the backend and the splash for
 * other modules.
 */
import type { BackendStatus } from '#shared/desktop-api';
import { DesktopBackendManager } from './backend/backend-manager.ts';
import { errorMessage } from './failure-message.ts';
import { keepOutOfLog, logDesktop } from './host-log.ts';
import { appPaths, host } from './host-state.ts';
import { registerIpcHandlers } from './ipc-handlers.ts';
import { flushPendingLocalFiles } from './local-files/open-queue.ts';
import { refreshApplicationMenu } from './menus/application-menu.ts';
import { getResourcesPath } from './resources.ts';
import { userSettingsPath, userSettingsProblem } from './settings/user-settings.ts';
import { configureAutoUpdates } from './updates/auto-updates.ts';
import { ensureSplashWindow, showFatalFailure } from './windows/failure-screen.ts';
import { createMainWindow, showMainWindow } from './windows/main-window.ts';
import { servePage } from './windows/page-address.ts';
import { loadRendererAndWaitUntilReady } from './windows/renderer-ready.ts';

/** The directories are made before any window can exist, so their problems are shown from here. */
export async function startApplication(directoryProblems: string): Promise<void> {
  if (host.quitting) return;
  ensureSplashWindow();
  logDesktop('startup: splash created');
  try {
    // Created before the checks below, because the failure screen reads the backend's logs through
    // `host.backend`.
    const backend = createBackendManager();
    // Checked ahead of the directories: with a damaged file the overrides load as empty, so the
    // directories that were tried may not be the user's own.
    const settingsProblem = userSettingsProblem();
    if (settingsProblem) throw new Error(settingsProblem);
    if (directoryProblems)
      throw new Error(`${directoryProblems}\nYour own directories are set in ${userSettingsPath()}.`);

    logDesktop('backend: starting');
    // The result is only logged. Whether the backend can be used is decided by `requireReady`.
    logDesktop('backend: start result', await backend.start());
    await openFirstWindow(backend);
  } catch (error) {
    showFatalFailure('startup', errorMessage(error));
  }
}

function createBackendManager(): DesktopBackendManager {
  const resourcesPath = getResourcesPath();
  logDesktop('startup: creating backend manager', { resourcesPath, logsDir: appPaths.logsDir });
  const backend = new DesktopBackendManager({ resourcesPath, ...appPaths });
  host.backend = backend;
  // Handed over before the status listener is attached and the backend starts, since both lead to
  // log entries.
  keepOutOfLog(backend.desktopToken);
  backend.onStatusChange(handleBackendStatusChange);
  registerIpcHandlers(backend);
  return backend;
}

async function openFirstWindow(backend: DesktopBackendManager): Promise<void> {
  // Any state but ready throws here, and the catch in `startApplication` shows the backend's own
  // message if it has one.
  const { apiBaseUrl } = requireReady(backend);
  host.splash?.update('Loading workspace...', 'Preparing Mirevo Desktop.');
  servePage(apiBaseUrl);
  logDesktop('renderer: creating main window', { apiBaseUrl });
  const window = createMainWindow(apiBaseUrl);
  await refreshApplicationMenu();
  await loadRendererAndWaitUntilReady(window);

  // The backend may have died, or been stopped by a quit, while the page was loading.
  requireReady(backend);
  logDesktop('renderer: ready reported, showing main window');
  showMainWindow(window);
  // Closed only after the main window is shown, so that one window is open throughout.
  host.splash?.close();
  // Cleared so that a failure later in the run gets a new splash to appear on.
  host.splash = undefined;

  await flushPendingLocalFiles();
  await configureAutoUpdates();
  // The window may have been closed during the two awaits above, and using `webContents` of a
  // destroyed window would throw.
  if (process.env.MIREVO_DESKTOP_DEVTOOLS === '1' && !window.isDestroyed()) {
    window.webContents.openDevTools({ mode: 'detach' });
  }
}

function requireReady(backend: DesktopBackendManager): BackendStatus {
  const status = backend.getStatus();
  if (status.state !== 'ready') throw new Error(status.message || 'Local backend did not become ready.');
  return status;
}

function handleBackendStatusChange(status: BackendStatus): void {
  logDesktop('backend: status changed', status);
  // Until `host.started` is set, an error state is left to `requireReady`, which reports it as a
  // startup failure instead of a runtime one.
  if (status.state === 'error' && host.started) {
    showFatalFailure('runtime', status.message || 'Local backend stopped unexpectedly.');
  }
}
