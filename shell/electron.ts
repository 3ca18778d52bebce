// What `import ... from 'electron'` finds on this shell: the subset that the host uses, and no more.
// Each member is checked against Electron's own declarations where it is defined.
import { app } from './app.ts';
import { BrowserWindow, clipboard, screen } from './browser-window.ts';
import { Notification, shell } from './desktop-tools.ts';
import { dialog } from './dialog.ts';
import { Menu } from './menu.ts';
import { ipcMain } from './page-link.ts';
import { protocol } from './protocol.ts';

/** Chromium follows the system's look by itself. */
const nativeTheme = { themeSource: 'system' } satisfies Pick<Electron.NativeTheme, 'themeSource'>;

export { app, BrowserWindow, clipboard, dialog, ipcMain, Menu, nativeTheme, Notification, protocol, screen, shell };
