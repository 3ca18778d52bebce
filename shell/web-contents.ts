/*
 * Drives one Chromium page over the DevTools protocol behind a part of Electron's `WebContents`
 * interface. Methods wait for `page`, which resolves only once the link to the page, the console
 * and the event handlers are ready. Navigations that the page starts are put to `will-navigate`
 * listeners, while those from `loadURL` are let through. URLs are in the host's form in events and
 * in the browser's form in `Page.navigate`.
 */
import { EventEmitter } from 'node:events';
import type { Protocol } from 'devtools-protocol';
import { chromium, chromiumAnswers, type BlankPage } from './chromium.ts';
import { whileAlive, type DevToolsSession } from './devtools-connection.ts';
import { watchConsole } from './page-console.ts';
import { linkPage, type PageEvent } from './page-link.ts';
import type { ToPage } from './page/messages.ts';
import { isPrevented } from './preventable-event.ts';
import { toBrowserUrl, toHostUrl } from './protocol.ts';

/** The protocol names a load failure; Electron also numbers it. */
const NET_ERROR_CODES: Record<string, number> = {
  ERR_ABORTED: -3,
  ERR_FILE_NOT_FOUND: -6,
  ERR_CONNECTION_RESET: -101,
  ERR_CONNECTION_REFUSED: -102,
  ERR_NAME_NOT_RESOLVED: -105,
  ERR_CONNECTION_TIMED_OUT: -118,
  ERR_UNSAFE_PORT: -312,
  ERR_EMPTY_RESPONSE: -324,
};
/**
 * Stands in for any failure name that the table lacks.
 */
const ERR_FAILED = -2;

type Subset =
  | 'send'
  | 'loadURL'
  | 'executeJavaScript'
  | 'setWindowOpenHandler'
  | 'openDevTools'
  | 'reload'
  | 'reloadIgnoringCache';

export class WebContents extends EventEmitter implements Pick<Electron.WebContents, Subset> {
  readonly mainFrame = { url: '' };
  readonly page: Promise<BlankPage>;
  /**
   * Unset until `page` is about to resolve; messages sent before then are dropped.
   */
  #deliver?: (message: ToPage) => void;
  #onWindowOpen?: (details: Electron.HandlerDetails) => unknown;
  /**
   * True while `loadURL` waits for the answer to `Page.navigate`, so that its own document request
   * is not put to `will-navigate`.
   */
  #loading = false;
  #devToolsId?: string;

  constructor(opening: Promise<BlankPage>, preferences: Electron.WebPreferences, onEvent: (event: PageEvent) => void) {
    super();
    this.page = opening.then(async (page) => {
      [this.#deliver] = await Promise.all([
        linkPage(page, preferences, this, (event) => {
          if (event.kind === 'open') this.#requestWindow(event.url);
          else if (event.kind === 'navigate') this.#requestNavigation(event.url);
          else onEvent(event);
        }),
        watchConsole(page.session, (message) => this.emit('console-message', message)),
        this.#watch(page),
      ]);
      return page;
    });
  }

  async loadURL(url: string): Promise<void> {
    await chromiumAnswers;
    this.emit('did-start-loading');
    const { session } = await this.page;
    // Listens before navigating, as the load event could otherwise come before anyone waits for
    // it.
    const loaded = new Promise((resolve) => this.once('did-finish-load', resolve));
    this.#loading = true;
    const { errorText } = await session
      .send('Page.navigate', { url: await toBrowserUrl(url) })
      .finally(() => (this.#loading = false));
    // For example, `net::ERR_CONNECTION_REFUSED` becomes `ERR_CONNECTION_REFUSED` with the number
    // -102. Listeners get the URL as the caller gave it, and the caller gets a rejection as well.
    if (errorText) {
      const description = errorText.replace('net::', '');
      this.emit('did-fail-load', {}, NET_ERROR_CODES[description] ?? ERR_FAILED, description, url, true);
      throw new Error(`${description} loading '${url}'`);
    }
    await loaded;
    // Else "back" would lead to the blank page that the window opened with.
    whileAlive(session.send('Page.resetNavigationHistory'));
  }

  async executeJavaScript(expression: string, userGesture = false): Promise<unknown> {
    const { session } = await this.page;
    // A promise is awaited in the page, and the result comes back as a copy, so it must be
    // serializable.
    const answer = await session.send('Runtime.evaluate', {
      expression,
      userGesture,
      awaitPromise: true,
      returnByValue: true,
    });
    // `description` carries the message and stack of a thrown `Error`; a thrown string has none,
    // so the protocol's own text serves instead.
    if (answer.exceptionDetails) throw new Error(answer.result.description ?? answer.exceptionDetails.text);
    return answer.result.value;
  }

  send(channel: string, ...args: unknown[]): void {
    this.deliver({ kind: 'send', channel, args });
  }

  /** Lost while no document runs the bridge script, as under Electron. */
  deliver(message: ToPage): void {
    this.#deliver?.(message);
  }

  /** No page gets a window of its own here, whatever the handler answers. */
  setWindowOpenHandler(handler: (details: Electron.HandlerDetails) => unknown): void {
    // Replaces any earlier handler. Without one, requests for windows are dropped.
    this.#onWindowOpen = handler;
  }

  reload(): void {
    this.command((session) => session.send('Page.reload', {}));
  }

  reloadIgnoringCache(): void {
    this.command((session) => session.send('Page.reload', { ignoreCache: true }));
  }

  openDevTools(): void {
    this.command(async (_session, targetId) => {
      this.#devToolsId = (await chromium().browser.send('Target.openDevTools', { targetId })).targetId;
    });
  }

  toggleDevTools(): void {
    const targetId = this.#devToolsId;
    // Cleared before the request, because a failed close opens the tools again and that stores a
    // new id.
    this.#devToolsId = undefined;
    if (!targetId) return this.openDevTools();
    // The user may have closed them since.
    chromium()
      .browser.send('Target.closeTarget', { targetId })
      .catch(() => this.openDevTools());
  }

  command(action: (session: DevToolsSession, targetId: string) => Promise<unknown>): void {
    whileAlive(this.page.then(({ session, targetId }) => action(session, targetId)));
  }

  async #watch({ session, targetId, marker }: BlankPage): Promise<void> {
    session.on('Page.frameNavigated', ({ frame }) => {
      // The main frame has the id of its target, which leaves out subframes. While the frame's URL
      // is still a prefix of `marker`, `mainFrame.url` stays empty, and the empty value keeps the
      // load event below from passing as `did-finish-load`.
      if (frame.id === targetId && !marker.startsWith(frame.url)) this.mainFrame.url = toHostUrl(frame.url);
    });
    session.on('Page.loadEventFired', () => this.mainFrame.url && this.emit('did-finish-load'));
    session.on('Page.windowOpen', ({ url }) => this.#requestWindow(url));
    session.on('Fetch.requestPaused', (paused) => whileAlive(this.#decideNavigation(session, targetId, paused)));
    // The browser connection reports crashes of other targets too, hence the comparison.
    chromium().browser.on('Target.targetCrashed', ({ targetId: crashed, status, errorCode }) => {
      if (crashed === targetId) this.emit('render-process-gone', {}, { reason: status, exitCode: errorCode });
    });
    // From here on each document request, also one from a subframe, stays paused until
    // `#decideNavigation` fails or continues it.
    await session.send('Fetch.enable', { patterns: [{ resourceType: 'Document' }] });
  }

  #decideNavigation(session: DevToolsSession, targetId: string, paused: Protocol.Fetch.RequestPausedEvent) {
    const { requestId, frameId, request } = paused;
    // The order matters: `#refuses` emits `will-navigate`, so it must run only for the main frame
    // and outside `loadURL`. The protocol keeps the fragment apart, so it is joined on again for
    // the listeners.
    const refused = frameId === targetId && !this.#loading && this.#refuses(request.url + (request.urlFragment ?? ''));
    return refused
      ? session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' })
      : session.send('Fetch.continueRequest', { requestId });
  }

  /**
   * The page has already cancelled this navigation, so it is carried out here. Going through
   * `loadURL` sets `#loading`, which spares listeners a second `will-navigate`.
   */
  #requestNavigation(url: string): void {
    if (!this.#refuses(url)) whileAlive(this.loadURL(url));
  }

  #refuses(url: string): boolean {
    return isPrevented(this, 'will-navigate', { url: toHostUrl(url) });
  }

  #requestWindow(url: string): void {
    this.#onWindowOpen?.({
      url: toHostUrl(url),
      frameName: '',
      features: '',
      disposition: 'new-window',
      referrer: { url: '', policy: 'no-referrer' },
    });
  }
}
