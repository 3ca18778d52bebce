// The real application, as separate processes in directories of its own. Also for plain Node programs:
//   await using mirevo = new Application();
//   const page = await mirevo.start({ files: [path] });
import { spawn, type ChildProcess } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { delimiter, dirname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { chromium, type Browser, type Page } from '@playwright/test';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { PAGE_ORIGINS } from '#shared/page-origin';
import { findChromium } from '../shell/find-chromium.ts';
import { FakeDesktop } from './fake-desktop.fixture.ts';

export const PROJECT = join(import.meta.dirname, '..');
/** The page's origin in our shell: `page.goto(PAGE_ORIGIN + '/settings')`. */
export const PAGE_ORIGIN = PAGE_ORIGINS[1];

const WAIT_LIMIT_MS = 60_000;

export interface LaunchOptions {
  /** Paths on the command line. */
  files?: string[];
  env?: NodeJS.ProcessEnv;
  cwd?: string;
  /** Another application's folder in the place of the build. */
  application?: string;
  /** In the place of the host's own limits for the backend's health and the page's ready message. */
  limits?: { healthMs?: number; readyMs?: number };
}

export class Application {
  /** The home of this application, and a place for the test's own files. Removed at the end. */
  readonly folder = mkdtempSync(join(tmpdir(), 'mirevo-test-'));
  readonly desktop = new FakeDesktop(join(this.folder, 'bin'));
  readonly token = randomBytes(32).toString('hex');
  /** What the host has printed since its launch. */
  output = '';
  /** The exit code of the host. */
  exited: Promise<number | null> = Promise.resolve(null);

  readonly #debuggingPortFile = join(this.folder, '.local/state/mirevo/session/DevToolsActivePort');
  readonly #chromium: string;
  #host?: ChildProcess;
  #browser?: Browser;

  /** On a display it runs in Chromium itself, whatever `browser` is. */
  constructor(browser = { program: findChromium(), flags: [''] }) {
    // A port beside the shell's own pipe lets Playwright in.
    this.#chromium = this.desktop.writeScript(
      'debuggable-chromium',
      `[ "$DISPLAY" ] && exec '${findChromium()}' --remote-debugging-port=0 "$@"
exec '${browser.program}' ${browser.flags.join(' ')} --remote-debugging-port=0 "$@"`,
    );
  }

  /** Launches the application and resolves to its main window once that is shown. */
  async start(options: LaunchOptions = {}): Promise<Page> {
    this.launch(options);
    return this.mainWindow();
  }

  /** Launches without waiting for anything. */
  launch(options: LaunchOptions = {}): void {
    rmSync(this.#debuggingPortFile, { force: true });
    this.output = '';
    const host = (this.#host = this.#spawn(options));
    for (const stream of [host.stdout, host.stderr])
      stream.setEncoding('utf8').on('data', (text: string) => (this.output += text));
    this.exited = new Promise((resolve) => host.once('exit', resolve));
  }

  /** Launches once more while the application runs. Resolves to the exit code of that process. */
  launchAgain(options: LaunchOptions = {}): Promise<number | null> {
    return new Promise((resolve) => this.#spawn(options).once('exit', resolve));
  }

  async quit(): Promise<number | null> {
    this.#host?.kill('SIGTERM');
    return this.exited;
  }

  /** Quits, and starts again in the same directories. */
  async restart(options: LaunchOptions = {}): Promise<Page> {
    await this.quit();
    return this.start(options);
  }

  async mainWindow(): Promise<Page> {
    await this.waitForOutput(/showing main window|failure: showing/);
    if (!this.output.includes('showing main window'))
      throw new Error(`The application failed to start:\n${this.output}`);
    const page = await this.window(/^http/);
    await page.setViewportSize({ width: 1440, height: 960 });
    return page;
  }

  /** The splash, which is also the failure screen. */
  splash(): Promise<Page> {
    return this.window(/^data:text\/html.*setMirevoSplashStatus/);
  }

  window(address: RegExp): Promise<Page> {
    return this.#waitFor(`a window at ${address}`, async () =>
      (await this.windows()).find((page) => address.test(page.url())),
    );
  }

  async windows(): Promise<Page[]> {
    if (!this.#browser?.isConnected()) {
      this.#browser = await this.#waitFor('the browser', async () => {
        const port = existsSync(this.#debuggingPortFile) && parseInt(readFileSync(this.#debuggingPortFile, 'utf8'));
        return port ? chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined) : undefined;
      });
      this.#browser.contexts()[0]?.setDefaultTimeout(20_000);
    }
    return this.#browser.contexts().flatMap((context) => context.pages());
  }

  /** The local backend's base URL. */
  get apiBaseUrl(): string {
    return [...this.output.matchAll(/apiBaseUrl: '(.+?)'/g)].at(-1)?.[1] ?? '';
  }

  /** Asks the backend directly, with the token. A body is sent as JSON. */
  request(method: string, path: string, body?: unknown): Promise<Response> {
    const headers = { [DESKTOP_TOKEN_HEADER]: this.token, 'Content-Type': 'application/json' };
    return fetch(this.apiBaseUrl + path, { method, headers, body: JSON.stringify(body) });
  }

  /** Writes a file under `folder` and returns its path. */
  writeFile(name: string, content: string | Uint8Array): string {
    const path = join(this.folder, name);
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, content);
    return path;
  }

  waitForOutput(pattern: RegExp): Promise<RegExpExecArray> {
    return this.#waitFor(`the output ${pattern}`, () => pattern.exec(this.output));
  }

  /** The living processes of this application, its restarts included: all that were given its folder. */
  processes(): { pid: number; args: string[] }[] {
    return readdirSync('/proc').flatMap((name) => {
      try {
        const read = (file: string) => readFileSync(`/proc/${name}/${file}`, 'utf8');
        const args = read('cmdline').split('\0').slice(0, -1);
        return [...args, read('environ')].some((text) => text.includes(this.folder))
          ? [{ pid: Number(name), args }]
          : [];
      } catch {
        return [];
      }
    });
  }

  /** The id of the host's or the backend's process. */
  pid(of: 'host' | 'backend'): number {
    const program = of === 'host' ? 'shell/launch.ts' : '.jar';
    const found = this.processes().find(({ args }) => args.some((argument) => argument.endsWith(program)));
    if (!found) throw new Error(`The ${of} is not running.`);
    return found.pid;
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await Promise.race([this.quit(), pause(10_000, undefined, { ref: false })]);
    for (const { pid } of this.processes()) {
      try {
        process.kill(pid, 'SIGKILL');
      } catch {
        // It has ended by itself meanwhile.
      }
    }
    await rm(this.folder, { recursive: true, force: true, maxRetries: 10 });
  }

  #spawn({ files = [], env, cwd = this.folder, application = join(PROJECT, 'dist'), limits }: LaunchOptions) {
    // Unless a test asks for it, a slow machine never makes the host give up.
    const { healthMs = WAIT_LIMIT_MS, readyMs = WAIT_LIMIT_MS } = limits ?? {};
    const timeLimits = new URL(`time-limits.fixture.ts?45000=${healthMs}&15000=${readyMs}`, import.meta.url).href;
    const inherited = Object.entries(process.env).filter(
      ([name]) => !/^(MIREVO_|XDG_|DISPLAY|WAYLAND_|DBUS_|FORCE_COLOR)/.test(name),
    );
    return spawn(process.execPath, ['--import', timeLimits, join(PROJECT, 'shell/launch.ts'), application, ...files], {
      cwd,
      stdio: ['ignore', 'pipe', 'pipe'],
      env: {
        ...Object.fromEntries(inherited),
        HOME: this.folder,
        TMPDIR: this.folder,
        PATH: this.desktop.folder + delimiter + process.env.PATH,
        MIREVO_CHROMIUM: this.#chromium,
        MIREVO_JAVA_HOME: join(PROJECT, 'dist/java-home'),
        MIREVO_DESKTOP_TOKEN: this.token,
        NODE_COMPILE_CACHE: join(PROJECT, 'node_modules/.cache/node'),
        ...env,
      },
    });
  }

  async #waitFor<Value>(what: string, look: () => Value | Promise<Value>): Promise<NonNullable<Value>> {
    for (const started = Date.now(); Date.now() - started < WAIT_LIMIT_MS; await pause(20)) {
      const found = await look();
      if (found) return found;
    }
    throw new Error(`Waited in vain for ${what}. The host printed:\n${this.output}`);
  }
}
