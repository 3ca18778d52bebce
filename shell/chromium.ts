// The one browser process behind every window. It lives without windows and ends when its pipes close.
import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Readable, Writable } from 'node:stream';
import type { Protocol } from 'devtools-protocol';
import { connectDevTools, whileAlive, type DevToolsSession } from './devtools-connection.ts';
import { findChromium, WITHOUT_BROWSER_FEATURES, hasDisplay } from './find-chromium.ts';
import { handOverCommandLine } from './running-browser.ts';

const CLOSE_LIMIT_MS = 3000;
const DEVTOOLS_BOUNDS = { left: 60, top: 60, width: 1000, height: 700 };

const FLAGS = [
  '--remote-debugging-pipe',
  '--no-startup-window',
  '--class=mirevo',
  '--no-first-run',
  '--no-default-browser-check',
  // None of a browser's bars, bubbles and calls to its maker.
  '--disable-infobars',
  '--disable-extensions',
  '--disable-component-extensions-with-background-pages',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-breakpad',
  WITHOUT_BROWSER_FEATURES,
  // These two have no switch, but Chromium refuses to connect to port 1.
  '--gaia-url=http://localhost:1',
  '--component-updater=url-source=http://localhost:1',
  '--hide-crash-restore-bubble',
  '--password-store=basic',
  // A hidden window must go on painting.
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
];

const PREFERENCES = {
  browser: { custom_chrome_frame: false, enable_spellchecking: false },
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
  // These windows have no download bar: a report would land in some folder without a word.
  download: { prompt_for_download: true },
  download_bubble: { partial_view_enabled: false },
  profile: { default_content_setting_values: { automatic_downloads: 1 } },
  // No address or download is reported to anyone or looked up ahead, and no visit is remembered.
  safebrowsing: { enabled: false },
  history: { saving_disabled: true },
  net: { network_prediction_options: 2 },
};

export interface BlankPage {
  targetId: string;
  /** Its address and title until something is loaded, by which its window can be found. */
  marker: string;
  session: DevToolsSession;
}

export type Chromium = ReturnType<typeof spawnChromium>;

let running: Chromium | undefined;
const answering = Promise.withResolvers<void>();

/** Windows can be made before that, and wait for it. */
export const chromiumAnswers = answering.promise;

export function chromium(): Chromium {
  if (!running) throw new Error('The application is not ready yet.');
  return running;
}

export function startChromium(profile: string, onLost: (reason: string) => void): void {
  const preferences = join(profile, 'Default', 'Preferences');
  mkdirSync(join(profile, 'Default'), { recursive: true });
  if (!existsSync(preferences)) writeFileSync(preferences, JSON.stringify(PREFERENCES));

  running = spawnChromium(profile, onLost);
}

export async function prepareChromium(): Promise<void> {
  const { browser } = chromium();
  const { product } = await browser.send('Browser.getVersion');
  Object.assign(process.versions, { chrome: product.split('/').at(-1) });
  await browser.send('Target.setDiscoverTargets', { discover: true });
  // Every new page waits before its first request, so that a window which is refused has sent nothing.
  await browser.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter: [{ type: 'page' }],
  });
  answering.resolve();
}

export async function stopChromium(): Promise<void> {
  await running?.close();
}

function spawnChromium(profile: string, onLost: (reason: string) => void) {
  const program = findChromium();
  const commonFlags = [
    `--user-data-dir=${profile}`,
    ...(hasDisplay ? [] : ['--headless=new']),
    ...(process.env.DISPLAY ? ['--ozone-platform=x11'] : []),
    // Chromium refuses to start its sandbox for root, and would then warn in every window.
    ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
    // A window shows for a moment before it can be hidden: as a speck, and never maximised as the last one was.
    ...(process.env.DISPLAY ? ['--window-size=1,1', '--window-position=0,0'] : []),
  ];
  // A crashed page's memory holds patient data, and must not join the reports of the user's own browser.
  const env = { ...process.env, BREAKPAD_DUMP_LOCATION: join(profile, 'crashes') };
  // In a process group of its own, so that Ctrl+C in the terminal reaches the host first.
  const child = spawn(program, [...commonFlags, ...FLAGS], {
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    detached: true,
    env,
  });
  const [, , complaints, output, input] = child.stdio;
  if (!(output instanceof Writable && input instanceof Readable)) throw new Error('Chromium has no pipes.');

  let lastComplaints = '';
  complaints?.on('data', (piece: Buffer) => (lastComplaints = (lastComplaints + piece.toString()).slice(-2000)));
  const ended = new Promise<string>((resolve) => {
    child.once('error', (error) => resolve(`Chromium could not be started: ${error.message}`));
    child.once('exit', (code, signal) => resolve(`Chromium ended (${signal ?? `code ${code}`}).\n${lastComplaints}`));
  });
  void ended.then(onLost);

  const { browser, attach, session } = connectDevTools(output, input);
  const awaitedPages = new Map<string, (targetId: string) => void>();
  const ownPages = new Set<string>();
  const refusedPages = new Set<string>();

  function claimOrClose({ targetInfo: { type, url, targetId, openerId } }: Protocol.Target.TargetCreatedEvent): void {
    if (type !== 'page' || ownPages.has(targetId) || /^(devtools:|chrome:\/\/print)/.test(url)) return;
    const claim = awaitedPages.get(url);
    if (claim) {
      ownPages.add(targetId);
      awaitedPages.delete(url);
      claim(targetId);
    } else if (url || openerId) {
      refusedPages.add(targetId);
      // One that another page opened is held below, and closed there.
      if (!openerId) whileAlive(browser.send('Target.closeTarget', { targetId }));
    }
  }
  browser.on('Target.targetCreated', claimOrClose);
  browser.on('Target.targetInfoChanged', claimOrClose);

  browser.on('Target.attachedToTarget', ({ sessionId, targetInfo: { targetId, openerId }, waitingForDebugger }) => {
    if (!waitingForDebugger) return;
    // Detaching lets a page go on.
    whileAlive(openerId ? closeHeld(targetId, sessionId) : browser.send('Target.detachFromTarget', { sessionId }));
  });

  /** The page that opened it waits until it goes on, and for ever if it is closed before. */
  async function closeHeld(targetId: string, sessionId: string): Promise<void> {
    const page = session(sessionId);
    // Nobody answers for the requests that this holds.
    await page.send('Fetch.enable', {});
    await page.send('Runtime.runIfWaitingForDebugger');
    await browser.send('Target.closeTarget', { targetId });
  }

  // The developer tools open as a speck too.
  async function sizeDevTools({ targetId, url }: Protocol.Target.TargetInfo): Promise<void> {
    if (!url.startsWith('devtools:')) return;
    const { windowId, bounds } = await browser.send('Browser.getWindowForTarget', { targetId });
    if ((bounds.height ?? 0) < 200)
      await browser.send('Browser.setWindowBounds', { windowId, bounds: DEVTOOLS_BOUNDS });
  }
  browser.on('Target.targetInfoChanged', ({ targetInfo }) => whileAlive(sizeDevTools(targetInfo)));

  async function openBlankPage(width: number, height: number): Promise<BlankPage> {
    await chromiumAnswers;
    // A fragment, because Chromium remembers a window's place under every different path. The first page replaces
    // "about:blank" in the same process, but a second launch does not open it.
    const marker = `${hasDisplay ? 'data:,' : 'about:blank'}#${randomUUID()}`;
    const claimed = new Promise<string>((resolve) => awaitedPages.set(marker, resolve));
    // The protocol opens no window without tabs and address bar; a second launch on the same profile does.
    const secondLaunch = [...commonFlags, `--app=${marker}`];
    if (!hasDisplay) await browser.send('Target.createTarget', { url: marker, newWindow: true, width, height });
    else if (!(await handOverCommandLine(profile, [program, ...secondLaunch])))
      spawn(program, secondLaunch, { stdio: 'ignore', env });
    const targetId = await claimed;
    return { targetId, marker, session: await attach(targetId) };
  }

  /** Asks first, so that the page's storage is written. */
  async function close(): Promise<void> {
    whileAlive(browser.send('Browser.close'));
    const deadline = setTimeout(() => child.kill('SIGKILL'), CLOSE_LIMIT_MS);
    await ended;
    clearTimeout(deadline);
  }

  return { browser, openBlankPage, close, isRefused: (targetId: string) => refusedPages.has(targetId) };
}
