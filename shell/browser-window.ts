import { EventEmitter } from 'node:events';
import type { Protocol } from 'devtools-protocol';
import { app } from './app.ts';
import { chromium, type BlankPage } from './chromium.ts';
import { whileAlive } from './devtools-connection.ts';
import { hasDisplay } from './find-chromium.ts';
import { Menu } from './menu.ts';
import type { PageEvent } from './page-link.ts';
import { isPrevented } from './preventable-event.ts';
import { placeWindow, screen } from './screen.ts';
import { WebContents } from './web-contents.ts';
import { findX11Window, type X11Window } from './x11-window.ts';

type Subset =
  | 'id'
  | 'show'
  | 'showInactive'
  | 'hide'
  | 'focus'
  | 'minimize'
  | 'restore'
  | 'close'
  | 'destroy'
  | 'removeMenu'
  | 'isVisible'
  | 'isMinimized'
  | 'isDestroyed';

const windows = new Set<BrowserWindow>();
let lastWindowId = 0;

export class BrowserWindow extends EventEmitter implements Pick<Electron.BrowserWindow, Subset> {
  readonly id = ++lastWindowId;
  readonly webContents: WebContents;
  readonly #options: Electron.BrowserWindowConstructorOptions;
  readonly #opening: Promise<BlankPage>;
  #native?: X11Window;
  /** Changes to the window wait for it to exist, and for one another. */
  #changes: Promise<unknown>;
  #visible = false;
  #pageHidden = false;
  #hasMenu = true;
  #openDialogs = 0;

  static getAllWindows(): BrowserWindow[] {
    return [...windows];
  }

  static {
    Menu.events.on('replaced', () => windows.forEach((window) => window.#sendMenu()));
  }

  constructor(options: Electron.BrowserWindowConstructorOptions) {
    super();
    windows.add(this);
    this.#options = options;
    this.#opening = this.#open();
    this.webContents = new WebContents(this.#opening, options.webPreferences ?? {}, (event) =>
      this.#onPageEvent(event),
    );
    this.webContents.once('did-finish-load', () => this.isDestroyed() || this.emit('ready-to-show'));
    this.#changes = this.webContents.page.catch(() => this.destroy());
    if (options.show !== false) this.show();
  }

  isDestroyed(): boolean {
    return !windows.has(this);
  }

  isVisible(): boolean {
    return this.#visible;
  }

  isMinimized(): boolean {
    return this.#visible && this.#pageHidden;
  }

  show(): void {
    this.#show(true);
  }

  showInactive(): void {
    this.#show(false);
  }

  hide(): void {
    this.#visible = false;
    this.#change((page) => this.#conceal(page));
  }

  focus(): void {
    if (this.#visible) this.#change(({ session }) => session.send('Page.bringToFront'));
  }

  minimize(): void {
    this.#changeState(() => 'minimized');
  }

  restore(): void {
    this.#changeState((state) => (state === 'minimized' ? 'normal' : state));
  }

  toggleFullScreen(): void {
    this.#changeState((state) => (state === 'fullscreen' ? 'normal' : 'fullscreen'));
  }

  removeMenu(): void {
    this.#hasMenu = false;
  }

  close(): void {
    if (!isPrevented(this, 'close')) this.destroy();
  }

  destroy(): void {
    if (!windows.delete(this)) return;
    const wasLast = windows.size === 0;
    whileAlive(this.#opening.then(({ targetId }) => chromium().browser.send('Target.closeTarget', { targetId })));
    this.emit('closed');
    if (wasLast && windows.size === 0) app.emit('window-all-closed');
  }

  async holdFor(dialog: Promise<unknown>): Promise<number | undefined> {
    const count = (change: number) => {
      this.#openDialogs += change;
      const ignore = this.#openDialogs > 0;
      this.webContents.command((session) => session.send('Input.setIgnoreInputEvents', { ignore }));
      // A page that was ignoring input when its window got the focus back has missed the keyboard.
      if (!ignore) this.focus();
    };
    count(1);
    whileAlive(dialog.finally(() => count(-1)));
    await this.#changes;
    return this.#native?.id;
  }

  async #open(): Promise<BlankPage> {
    const { width = 800, height = 600 } = this.#options;
    const page = await chromium().openBlankPage(width, height);
    chromium().browser.on('Target.targetDestroyed', ({ targetId }) => targetId === page.targetId && this.destroy());
    this.#native = await findX11Window(page.marker);
    await this.#conceal(page);
    // Some desktops let no program place its windows.
    if (hasDisplay) await placeWindow(page.session, { ...this.#options, width, height }).catch(() => undefined);
    return page;
  }

  /** A page that believes it has the focus goes on painting, and the application waits for a painted frame. */
  async #conceal({ session }: BlankPage): Promise<void> {
    await this.#native?.hide();
    await session.send('Emulation.setFocusEmulationEnabled', { enabled: true });
  }

  #show(takeFocus: boolean): void {
    this.#visible = true;
    this.#change(async ({ session }) => {
      await this.#native?.show(this.#options, screen.getPrimaryDisplay(), takeFocus);
      if (hasDisplay) await session.send('Emulation.setFocusEmulationEnabled', { enabled: false });
    });
  }

  #changeState(next: (state?: Protocol.Browser.WindowState) => Protocol.Browser.WindowState | undefined): void {
    this.#change(async ({ session }) => {
      const { windowId, bounds } = await session.send('Browser.getWindowForTarget', {});
      const windowState = next(bounds.windowState);
      if (windowState !== bounds.windowState)
        await session.send('Browser.setWindowBounds', { windowId, bounds: { windowState } });
    });
  }

  /** A change fails when the window has been closed meanwhile. */
  #change(action: (page: BlankPage) => Promise<unknown>): void {
    this.#changes = this.#changes
      .then(async () => this.isDestroyed() || action(await this.#opening))
      .catch(() => undefined);
  }

  #sendMenu(): void {
    if (this.#hasMenu) this.webContents.deliver({ kind: 'menu', items: Menu.getApplicationMenu()?.items ?? [] });
  }

  #onPageEvent(event: PageEvent): void {
    if (event.kind === 'start') {
      // The document before it said "hidden" as it left.
      this.#pageHidden = false;
      this.#sendMenu();
    } else if (event.kind === 'visibility') this.#pageHidden = event.hidden;
    else if (event.kind === 'focus') this.emit('focus');
    else if (event.kind === 'menu') Menu.getApplicationMenu()?.activate(event.id, this);
  }
}
