/*
 * Splits an Electron menu template into plain items, which can be sent to a page and drawn there,
 * and the actions behind them, which stay in this process. The constructor builds both in one walk
 * through the template, and an item's id joins them: when an id comes back, `activate` looks up
 * its action and runs it on the given window. Roles supply the label, shortcut and action that a
 * template entry leaves out. The application menu is shared static state, and listeners learn of
 * its replacement through an event.
 */
import { EventEmitter } from 'node:events';
import { app } from './app.ts';
import type { DrawnMenuItem } from './page/messages.ts';
import type { WebContents } from './web-contents.ts';

type Template = Electron.MenuItemConstructorOptions[];

export interface MenuWindow {
  webContents: WebContents;
  close(): void;
  minimize(): void;
  toggleFullScreen(): void;
}

interface Role {
  label: string;
  shortcut?: string;
  builtIn?: boolean;
  run(window: MenuWindow): void;
}

/**
 * The bit for Ctrl in the `modifiers` of a DevTools key event.
 */
const CONTROL_KEY = 2;

/** Chromium's own commands are reached through key events. It already acts on their shortcuts. */
function builtIn(
  label: string,
  shortcut: string | undefined,
  event: { commands: string[] } | { keyCode: number },
): Role {
  // Editing commands travel by name without any key. Zooming is sent as a real shortcut, so Zoom
  // In is key code 187 with modifiers 2.
  const details =
    'commands' in event
      ? event
      : { modifiers: CONTROL_KEY, windowsVirtualKeyCode: event.keyCode, nativeVirtualKeyCode: event.keyCode };
  return {
    label,
    shortcut,
    builtIn: true,
    run: ({ webContents }) =>
      webContents.command((session) => session.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...details })),
  };
}

/**
 * A role without an entry here gets no action, and an empty label unless the template names one.
 */
const ROLES: Partial<Record<NonNullable<Template[number]['role']>, Role>> = {
  undo: builtIn('Undo', 'Ctrl+Z', { commands: ['undo'] }),
  redo: builtIn('Redo', 'Ctrl+Shift+Z', { commands: ['redo'] }),
  cut: builtIn('Cut', 'Ctrl+X', { commands: ['cut'] }),
  copy: builtIn('Copy', 'Ctrl+C', { commands: ['copy'] }),
  paste: builtIn('Paste', 'Ctrl+V', { commands: ['paste'] }),
  delete: builtIn('Delete', undefined, { commands: ['delete'] }),
  selectAll: builtIn('Select All', 'Ctrl+A', { commands: ['selectAll'] }),
  resetZoom: builtIn('Actual Size', 'Ctrl+0', { keyCode: 48 }),
  zoomIn: builtIn('Zoom In', 'Ctrl++', { keyCode: 187 }),
  zoomOut: builtIn('Zoom Out', 'Ctrl+-', { keyCode: 189 }),
  reload: { label: 'Reload', shortcut: 'Ctrl+R', run: ({ webContents }) => webContents.reload() },
  forceReload: {
    label: 'Force Reload',
    shortcut: 'Ctrl+Shift+R',
    run: ({ webContents }) => webContents.reloadIgnoringCache(),
  },
  toggleDevTools: {
    label: 'Toggle Developer Tools',
    shortcut: 'Ctrl+Shift+I',
    run: ({ webContents }) => webContents.toggleDevTools(),
  },
  togglefullscreen: { label: 'Toggle Full Screen', shortcut: 'F11', run: (window) => window.toggleFullScreen() },
  minimize: { label: 'Minimize', shortcut: 'Ctrl+M', run: (window) => window.minimize() },
  close: { label: 'Close', shortcut: 'Ctrl+W', run: (window) => window.close() },
  quit: { label: 'Quit', shortcut: 'Ctrl+Q', run: app.quit },
  about: { label: 'About', run: app.showAboutPanel },
};

export class Menu {
  static readonly events = new EventEmitter<{ replaced: [] }>();
  static #application?: Menu;

  readonly items: DrawnMenuItem[];
  /**
   * Functions cannot be sent to a page as JSON, so they are kept apart from `items`, under the
   * same ids.
   */
  readonly #actions = new Map<string, (window: MenuWindow) => void>();

  static buildFromTemplate(template: Template): Menu {
    return new Menu(template);
  }

  static getApplicationMenu(): Menu | undefined {
    return Menu.#application;
  }

  static setApplicationMenu(menu: Menu): void {
    Menu.#application = menu;
    // Emitted after the assignment, so that a listener calling `getApplicationMenu` gets the new
    // menu.
    Menu.events.emit('replaced');
  }

  constructor(template: Template) {
    this.items = this.#build(template, '');
  }

  activate(id: string, window: MenuWindow): void {
    // Does nothing for an unknown id, such as one from a replaced menu, or for a disabled item,
    // which has no action.
    this.#actions.get(id)?.(window);
  }

  #build(template: Template, parentId: string): DrawnMenuItem[] {
    return template.map(({ label, role, accelerator, enabled = true, click, submenu }, index) => {
      const standard = role && ROLES[role];
      // With the label in it, a click on an outdated bar cannot open another recent file than the one it showed.
      const id = `${parentId}/${index}:${label ?? role}`;
      // The template's own `click` wins over the role's action and is called without arguments.
      if (enabled)
        this.#actions.set(id, (window) => (click ? Reflect.apply(click, undefined, []) : standard?.run(window)));
      // The id keeps the raw label while the shown one loses its mnemonic mark: `&File` in first
      // place has the id `/0:&File` and the label `File`. Ids of submenu items begin with their
      // parent's.
      return {
        id,
        label: label?.replace(/&(.)/g, '$1') ?? standard?.label ?? '',
        enabled,
        shortcut: accelerator?.replace('CmdOrCtrl', 'Ctrl') ?? standard?.shortcut,
        builtIn: standard?.builtIn ?? false,
        submenu: Array.isArray(submenu) ? this.#build(submenu, id) : undefined,
      };
    });
  }
}
