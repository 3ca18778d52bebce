/*
 * Builds the whole application menu from the recent files that the backend lists.
 * refreshApplicationMenu is the way in: it fetches the list and then builds, and clearing the list
 * from the menu ends with the same call. The recent entries are fixed when the menu is built, so a
 * changed list shows only after another refresh. Platform differences are settled here too: macOS
 * gets an application menu with About and Quit, while elsewhere these sit under Help and File.
 */
import { Menu, type MenuItemConstructorOptions as Item } from 'electron';
import type { RecentFileEntry } from '#shared/desktop-api';
import { nameApart } from '#shared/name-apart';
import { readyBackend } from '../host-state.ts';
import { APPLICATION_NAME, WEBSITE_URL } from '../product.ts';
import { createUpdateMenuItems } from '../updates/auto-updates.ts';
import { openOutside } from '../windows/outside-links.ts';
import { createClearCacheMenuItem } from './cache-actions.ts';
import { openLocalFileFromMenu, openLocalFolderFromMenu, openRecentFileFromMenu } from './open-actions.ts';
import { clearRecentFiles, fetchRecentFiles } from './recent-files.ts';

const isMac = process.platform === 'darwin';
/**
 * These objects are templates from which buildFromTemplate makes the real items, so one of them
 * can stand in several places.
 */
const separator: Item = { type: 'separator' };
const about: Item = { role: 'about', label: `About ${APPLICATION_NAME}` };
/**
 * A role brings its own label and action: standard('undo', 'redo') gives [{ role: 'undo' }, {
 * role: 'redo' }].
 */
const standard = (...roles: Item['role'][]): Item[] => roles.map((role) => ({ role }));

export async function refreshApplicationMenu(): Promise<void> {
  // The list is empty when the backend is not ready or the request fails, so a menu is built in
  // those cases too.
  configureApplicationMenu(await fetchRecentFiles());
}

async function clearRecentFilesFromMenu(): Promise<void> {
  // The menu can outlive the backend that filled it; a click then does nothing and the entries
  // stay.
  if (!readyBackend()) return;
  await clearRecentFiles();
  await refreshApplicationMenu();
}

function recentItems(entries: RecentFileEntry[]): Item[] {
  // A disabled line keeps the submenu from being blank, and there is nothing to clear.
  if (entries.length === 0) return [{ label: 'No Recent Files', enabled: false }];
  return [
    // A single "&" would mark the next letter as the item's access key.
    ...entries.map((entry) => ({
      label: nameApart(entry, entries).replaceAll('&', '&&'),
      // The entry itself is passed on, not its label, which may have been changed: "a&b.vcf"
      // stands there as "a&&b.vcf".
      click: () => void openRecentFileFromMenu(entry),
    })),
    separator,
    { label: 'Clear Recent Files', click: () => void clearRecentFilesFromMenu() },
  ];
}

function configureApplicationMenu(recentFiles: RecentFileEntry[]): void {
  // Put into the template on macOS alone.
  const application: Item[] = [
    about,
    separator,
    ...standard('services'),
    separator,
    { role: 'hide', label: `Hide ${APPLICATION_NAME}` },
    ...standard('hideOthers', 'unhide'),
    separator,
    { role: 'quit', label: `Quit ${APPLICATION_NAME}` },
  ];
  const file: Item[] = [
    { label: 'Open Genomic File...', accelerator: 'CmdOrCtrl+O', click: () => void openLocalFileFromMenu() },
    { label: 'Open Folder...', accelerator: 'CmdOrCtrl+Shift+O', click: () => void openLocalFolderFromMenu() },
    { label: 'Open Recent', submenu: recentItems(recentFiles) },
    separator,
    createClearCacheMenuItem(),
    separator,
    ...standard(isMac ? 'close' : 'quit'),
  ];
  const edit = [
    ...standard('undo', 'redo'),
    separator,
    ...standard('cut', 'copy', 'paste', 'delete'),
    separator,
    ...standard('selectAll'),
  ];
  const view = [
    ...standard('reload', 'forceReload', 'toggleDevTools'),
    separator,
    ...standard('resetZoom', 'zoomIn', 'zoomOut'),
    separator,
    ...standard('togglefullscreen'),
  ];
  // On macOS Close sits in the File menu; elsewhere File ends with Quit, and Close is found here.
  const window = isMac
    ? [...standard('minimize', 'zoom'), separator, ...standard('front')]
    : standard('minimize', 'close');
  const help: Item[] = [
    ...createUpdateMenuItems(),
    separator,
    { label: 'Mirevo Website', click: () => openOutside(WEBSITE_URL) },
    ...(isMac ? [] : [separator, about]),
  ];

  // The new menu replaces the former one as a whole; nothing is changed in place.
  Menu.setApplicationMenu(
    Menu.buildFromTemplate([
      ...(isMac ? [{ label: APPLICATION_NAME, submenu: application }] : []),
      { label: 'File', submenu: file },
      { label: 'Edit', submenu: edit },
      { label: 'View', submenu: view },
      { label: 'Window', submenu: window },
      { label: 'Help', submenu: help },
    ]),
  );
}
