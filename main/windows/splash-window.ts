import { BrowserWindow } from 'electron';
import { isolatedPage } from '../resources.ts';
import { splashPageUrl } from './splash-page.ts';

export interface SplashStatus {
  status: string;
  detail: string;
  failed: boolean;
  logPreview?: string;
}

/** The small window that shows the progress of a start, and every failure that ends the application. */
export class SplashWindowController {
  readonly #options: { title: string; icon: string };
  #window?: BrowserWindow;
  #status: SplashStatus = {
    status: 'Starting local backend...',
    detail: 'This usually takes a few seconds.',
    failed: false,
  };

  constructor(options: { title: string; icon: string }) {
    this.#options = options;
  }

  create(): BrowserWindow {
    this.close();
    const window = new BrowserWindow({
      ...this.#options,
      width: 720,
      height: 760,
      resizable: false,
      maximizable: false,
      fullscreenable: false,
      show: false,
      webPreferences: isolatedPage('splash'),
    });
    this.#window = window;
    window.removeMenu();
    window.once('ready-to-show', () => window.show());
    window.once('closed', () => {
      if (this.#window === window) this.#window = undefined;
    });
    window.webContents.on('did-finish-load', () => this.#apply());
    // The load fails only when a quick start closes the splash first.
    window.webContents.loadURL(splashPageUrl(this.#options.title)).catch(() => undefined);
    return window;
  }

  getWindow(): BrowserWindow | undefined {
    return this.#window?.isDestroyed() ? undefined : this.#window;
  }

  update(status: string, detail = '', failed = false, logPreview?: string): void {
    this.#status = { status, detail, failed, logPreview };
    this.#apply();
  }

  close(): void {
    const window = this.getWindow();
    this.#window = undefined;
    window?.close();
  }

  /** A page that has not loaded yet misses the call, and gets the status when it has. */
  #apply(): void {
    this.getWindow()
      ?.webContents.executeJavaScript(`window.setMirevoSplashStatus?.(${JSON.stringify(this.#status)})`)
      .catch(() => undefined);
  }
}
