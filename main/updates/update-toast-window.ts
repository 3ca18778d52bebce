/*
 * Shows the update offer in a small frameless window at the lower right of the primary display.
 * `toast` holds the current window, and opening a new one closes the last, so at most one offer is
 * current.
 */
import { BrowserWindow, screen } from 'electron';
import { isolatedPage } from '../resources.ts';
import { updateToastPageUrl } from './update-toast-page.ts';

const WIDTH = 360;
const HEIGHT = 176;
const MARGIN = 16;

let toast: BrowserWindow | undefined;

/**
 * A window closed by other means stays in `toast` as a destroyed object, which counts as no window
 * here.
 */
export function getUpdateToastWindow(): BrowserWindow | undefined {
  return toast?.isDestroyed() ? undefined : toast;
}

export function closeUpdateToast(): void {
  getUpdateToastWindow()?.close();
  toast = undefined;
}

export function showUpdateToast(version: string): void {
  closeUpdateToast();
  // The work area leaves out the taskbar or dock. In one of 1920 by 1040 at the origin, the toast
  // lands at x 1544 and y 848.
  const { workArea } = screen.getPrimaryDisplay();
  const window = new BrowserWindow({
    x: Math.round(workArea.x + workArea.width - WIDTH - MARGIN),
    y: Math.round(workArea.y + workArea.height - HEIGHT - MARGIN),
    width: WIDTH,
    height: HEIGHT,
    frame: false,
    resizable: false,
    movable: false,
    maximizable: false,
    minimizable: false,
    fullscreenable: false,
    alwaysOnTop: true,
    skipTaskbar: true,
    transparent: true,
    show: false,
    webPreferences: isolatedPage('update-toast'),
  });
  toast = window;
  window.removeMenu();
  // Waits for the first paint to avoid a blank flash, and appears without taking the focus.
  window.once('ready-to-show', () => window.showInactive());
  // The load fails only when the toast is closed first.
  window.webContents.loadURL(updateToastPageUrl(version)).catch(() => undefined);
}
