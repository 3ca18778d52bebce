import { spawn } from 'node:child_process';
import { EventEmitter } from 'node:events';
import { mkdtempSync, readFileSync } from 'node:fs';
import type { Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { errorMessage } from '#shared/error-message';
import { prepareChromium, startChromium, stopChromium } from './chromium.ts';
import { dialog } from './dialog.ts';
import { isPrevented } from './preventable-event.ts';
import { handOverLaunch, takeInstanceLock } from './single-instance.ts';

const ONE_SIGNAL_MS = 1000;
const STAYED_MS = 60_000;

const appPath = resolve(process.argv[2] ?? '.');
export const manifest: { main: string; version: string } = JSON.parse(
  readFileSync(join(appPath, 'package.json'), 'utf8'),
);

const ready = Promise.withResolvers<void>();
let name = '';
let about: Electron.AboutPanelOptionsOptions = {};
let sessionData: string | undefined;
let lock: Server | undefined;
let handOver: ReturnType<typeof handOverLaunch> | undefined;
let leaving = false;
let relaunching = false;
let exiting = false;
/** The first of those that belong together. */
let firstSignal = 0;

const profile = () => (sessionData ??= mkdtempSync(join(tmpdir(), 'mirevo-session-')));

const members = {
  isPackaged: false,
  getAppPath: () => appPath,
  getVersion: () => manifest.version,
  whenReady: () => ready.promise,
  setName: (value: string) => void (name = value),
  setPath: (_name: 'sessionData', path: string) => void (sessionData = path),
  setAboutPanelOptions: (options: Electron.AboutPanelOptionsOptions) => void (about = options),
  showAboutPanel: (): void => {
    const message = `${about.applicationName ?? name} ${about.applicationVersion ?? manifest.version}`;
    void dialog.showMessageBox({ title: `About ${name}`, message, detail: about.website, icon: about.iconPath });
  },
  /** Electron keeps no such list on Linux either. */
  addRecentDocument: () => undefined,
  requestSingleInstanceLock: (): boolean => {
    lock = takeInstanceLock(
      profile(),
      ({ argv, cwd }) => app.emit('second-instance', {}, argv, cwd),
      () => leaving || exiting,
    );
    if (!lock) handOver = handOverLaunch(profile(), { argv: process.argv, cwd: process.cwd() });
    return lock !== undefined;
  },
  /** The next launch cannot start before the browser has let go of the profile, so it waits until then. */
  releaseSingleInstanceLock: () => void (leaving = true),
  relaunch: () => void (relaunching = true),
  quit: (): void => {
    if (!exiting && !isPrevented(app, 'before-quit')) app.exit(0);
  },
  exit: (code = 0): void => {
    if (exiting) return;
    exiting = true;
    finish().then(
      () => process.exit(code),
      (error: unknown) => {
        console.error(errorMessage(error));
        process.exit(1);
      },
    );
  },
} satisfies Partial<Electron.App>;

export const app = Object.assign(new EventEmitter(), members);

async function finish(): Promise<void> {
  const command = [...process.execArgv, ...process.argv.slice(1)];
  // The instance that held the lock has ended meanwhile: this launch begins again, as the first.
  if ((await handOver) === 'lock-free') process.execve?.(process.execPath, [process.execPath, ...command], process.env);
  await stopChromium();
  lock?.close();
  if (relaunching) spawn(process.execPath, command, { stdio: 'inherit' });
}

/** No window can say it, and the application must still get the chance to stop what it has started. */
function giveUp(reason: string): void {
  if (exiting) return;
  console.error(reason);
  process.once('exit', () => (process.exitCode = 1));
  app.quit();
}

/**
 * The user may be asked before a quit, and nobody may be there to answer, so the next signal ends the application
 * unasked. Under npm one Ctrl+C can arrive twice. After a while it counts as the first again: the answer was "Stay".
 */
function quitOnSignal(): void {
  const sinceFirst = Date.now() - firstSignal;
  if (sinceFirst >= ONE_SIGNAL_MS && sinceFirst < STAYED_MS) return app.exit(0);
  if (sinceFirst >= STAYED_MS) firstSignal = Date.now();
  app.quit();
}

export async function becomeReady(): Promise<void> {
  if (exiting) return;
  Object.assign(process.versions, { electron: `Mirevo shell ${manifest.version}` });
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, quitOnSignal);
  // As under Electron, a fault in one handler does not take the user's open windows with it.
  process.on('uncaughtException', (error) => console.error('Uncaught failure in the host:', error));

  try {
    startChromium(profile(), giveUp);
    // The application starts its backend meanwhile.
    if (!exiting) ready.resolve();
    await prepareChromium();
  } catch (error) {
    const reason = startFailure(error);
    // Whoever has started it from a menu sees no terminal.
    await dialog
      .showMessageBox({ type: 'error', title: name, message: `${name} could not start.`, detail: reason })
      .catch(() => undefined);
    giveUp(reason);
  }
}

function startFailure(error: unknown): string {
  const message = errorMessage(error);
  if (!/^ENOSPC|^EDQUOT/.test(message)) return message;
  return `The disk that holds ${profile()} is full. Nothing was changed. Free some space, and start it again.`;
}
