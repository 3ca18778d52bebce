// What `import ... from 'electron'` finds on this shell: the subset that the host uses, and no more.
// Being parts of Electron's types, the members are checked against those where they are defined, as far as they can be.
import { app } from './app.ts';
import { BrowserWindow } from './browser-window.ts';
import { clipboard } from './clipboard.ts';
import { Notification, shell } from './desktop-tools.ts';
import { dialog } from './dialog.ts';
import { Menu } from './menu.ts';
import { ipcMain } from './page-link.ts';
import { protocol } from './protocol.ts';
import { screen } from './screen.ts';

/** Chromium follows the system's look by itself. */
const nativeTheme = { themeSource: 'system' } satisfies Pick<Electron.NativeTheme, 'themeSource'>;

export { app, BrowserWindow, clipboard, dialog, ipcMain, Menu, nativeTheme, Notification, protocol, screen, shell };
