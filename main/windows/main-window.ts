/*
 * Builds the application's main window, ties its events to the shared host state, and brings it to
 * the screen once its page is ready. Creating, loading and showing are separate steps:
 * ensureMainWindow runs them in that order, and a window stays hidden until showMainWindow. Links
 * that lead away from the page are handed to openOutside. A close waits for mayLeave, which reads
 * the pageReady and leaving flags that are set here.
 */
import { BrowserWindow, dialog } from 'electron';
import { API_BASE_URL_ARGUMENT } from '#shared/desktop-channels';
import { logRendererConsole } from '../host-log.ts';
import { host, hostEvents, liveMainWindow } from '../host-state.ts';
import { abandonAllSaves } from '../local-files/piecewise-save.ts';
import { flushPendingLocalFiles } from '../local-files/open-queue.ts';
import { WINDOW_TITLE } from '../product.ts';
import { getWindowIconPath, isolatedPage } from '../resources.ts';
import { closeUpdateToast } from '../updates/update-toast-window.ts';
import { showFatalFailure } from './failure-screen.ts';
import { LEAVE_QUESTION, mayLeave } from './leave-question.ts';
import { openOutside } from './outside-links.ts';
import { isOwnPage } from './page-address.ts';
import { loadRendererAndWaitUntilReady } from './renderer-ready.ts';

const CONSOLE_LEVELS = { debug: 0, info: 1, warning: 2, error: 3 };

export function createMainWindow(apiBaseUrl: string): BrowserWindow {
  const window = new BrowserWindow({
    width: 1440,
    height: 960,
    minWidth: 1100,
    minHeight: 720,
    show: false,
    title: WINDOW_TITLE,
    icon: getWindowIconPath(),
    webPreferences: { ...isolatedPage('main-window'), additionalArguments: [API_BASE_URL_ARGUMENT + apiBaseUrl] },
  });
  // The flags start afresh with each window. A leaving flag left true would let the new one close
  // unasked, and while pageReady is false mayLeave does not ask the page at all.
  host.mainWindow = window;
  host.pageReady = false;
  host.leaving = false;

  const { webContents } = window;
  webContents.setWindowOpenHandler(({ url }) => {
    openOutside(url);
    return { action: 'deny' };
  });
  // A foreign page in this window would be handed the bridge, and with it the token.
  webContents.on('will-navigate', (event) => {
    if (isOwnPage(event.url)) return;
    event.preventDefault();
    openOutside(event.url);
  });
  webContents.on('console-message', ({ level, message, lineNumber, sourceId }) =>
    logRendererConsole(CONSOLE_LEVELS[level], message, lineNumber, sourceId),
  );
  webContents.on('render-process-gone', (_event, { reason, exitCode }) => {
    if (reason !== 'clean-exit')
      showFatalFailure('window', `Renderer process ended (${reason}, exit code ${exitCode}).`);
  });
  // The answer comes later than this event can wait, so the close is always stopped first. On a
  // yes destroy ends the window without a second close event, which would ask again, but closed
  // still fires.
  window.on('close', (event) => {
    event.preventDefault();
    void mayLeave().then((yes) => yes && window.destroy());
  });
  // Electron leaves the question before a reload to the host. Chromium asks it by itself.
  webContents.on('will-prevent-unload', (event) => {
    // The box must be synchronous, because the event is decided when the handler returns. Here
    // preventDefault overrules the page: button 0, Leave, lets the unload go on.
    if (dialog.showMessageBoxSync(window, LEAVE_QUESTION) === 0) event.preventDefault();
  });
  window.on('focus', () => hostEvents.emit('recent-files-stale'));
  window.on('closed', () => {
    abandonAllSaves();
    // A newer window may already stand in the shared state, and must not be cleared by the end of
    // an older one.
    if (host.mainWindow === window) host.mainWindow = undefined;
    closeUpdateToast();
  });
  return window;
}

/** For a window whose page has reported ready. */
export function showMainWindow(window: BrowserWindow): void {
  window.show();
  window.focus();
  host.pageReady = true;
  host.started = true;
}

/** On macOS the application outlives its window, and makes a new one when it is needed. */
export async function ensureMainWindow(): Promise<BrowserWindow | undefined> {
  if (!host.backend || liveMainWindow()) return host.mainWindow;

  const window = createMainWindow(host.backend.getStatus().apiBaseUrl);
  try {
    await loadRendererAndWaitUntilReady(window);
  } catch (error) {
    // The wait also fails when the window was closed during it, and then nothing is left to
    // destroy.
    if (!window.isDestroyed()) window.destroy();
    throw error;
  }
  // If a failure was shown during the load, the window stays hidden.
  if (!host.failureShown) showMainWindow(window);
  await flushPendingLocalFiles();
  return window;
}

export function focusMainWindow(): void {
  const main = liveMainWindow();
  // While the main window is hidden the splash takes the focus. Without a splash the hidden main
  // window is still the fallback.
  const window = main?.isVisible() ? main : (host.splash?.getWindow() ?? main);
  if (window?.isMinimized()) window.restore();
  window?.focus();
}
