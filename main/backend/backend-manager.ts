/*
 * Runs a Java backend as a child process and reports its life as a status. A start settles on an
 * external URL, a free loopback port or the fixed development port, then races the process's end
 * against a polled health check. Its outcome passes through a gate that closes once a stop was
 * requested, so a late result cannot revive a stopped manager. Output lines go to a bounded list
 * and to listeners, and one such line also hurries the health check. The watch on the process
 * outlives the start, so a later crash still becomes an error status.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { backendBaseUrl, DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import type { BackendLogEntry, BackendStatus, Unsubscribe } from '#shared/desktop-api';
import { MAX_BACKEND_LOG_ENTRIES } from '#shared/desktop-channels';
import { errorMessage } from '#shared/error-message';
import {
  backendArguments,
  backendEnvironment,
  readBackendSettings,
  type BackendDirectories,
  type BackendSettings,
} from './backend-launch.ts';
import { captureBackendOutput } from './backend-output.ts';
import { httpRequest, type HttpAnswer, type HttpRequest } from './http-request.ts';
import { resolveJavaExecutable } from './java-executable.ts';
import { isFree, probeLoopbackPort } from './loopback-port.ts';
import { waitForHealth } from './wait-for-health.ts';

/**
 * Covers all health attempts on one port; a restart on another port gets the full time again.
 */
const HEALTH_LIMIT_MS = 45_000;
/**
 * Time between the polite signal and the forced kill.
 */
const STOP_LIMIT_MS = 5000;
/** How long the last words of a process that has exited may take to arrive. They usually say why. */
const LAST_OUTPUT_MS = 500;

export interface BackendManagerOptions extends BackendDirectories {
  resourcesPath: string;
  env?: NodeJS.ProcessEnv;
  healthLimitMs?: number;
}

/**
 * Filled in step by step during a launch, so after a failure the absent paths tell how far it got.
 */
interface LaunchPaths {
  jarPath?: string;
  javaExecutable?: string;
  stdoutLogPath?: string;
  stderrLogPath?: string;
}

export interface BackendDiagnosticsSnapshot extends LaunchPaths {
  status: BackendStatus;
  logsDir: string;
  logs: BackendLogEntry[];
}

/** Owns the local backend: starts it once, watches it, keeps its output and stops it for good. */
export class DesktopBackendManager {
  readonly #options: Required<BackendManagerOptions>;
  readonly #settings: BackendSettings;
  readonly #launchPaths: LaunchPaths = {};
  readonly #logs: BackendLogEntry[] = [];
  readonly #statusListeners = new Set<(status: BackendStatus) => void>();
  readonly #logListeners = new Set<(entry: BackendLogEntry) => void>();
  #status: BackendStatus;
  /**
   * Counts on when old entries are dropped and when the process is restarted, so a sequence
   * identifies one entry for the life of the manager.
   */
  #sequence = 0;
  /**
   * Set from the spawn until the exit, a failed spawn or a stop; undefined means there is nothing
   * to signal.
   */
  #process?: ChildProcess;
  #stopped = false;

  constructor(options: BackendManagerOptions) {
    // A key that is present but undefined would override its default here, so callers should leave
    // it out.
    this.#options = { env: process.env, healthLimitMs: HEALTH_LIMIT_MS, ...options };
    // Read once, because a random token has to be the same for the process and for the requests
    // sent to it.
    this.#settings = readBackendSettings(this.#options.env);
    this.#status = { state: 'stopped', apiBaseUrl: this.#settings.externalUrl ?? backendBaseUrl() };
  }

  get desktopToken(): string {
    return this.#settings.token;
  }

  getStatus(): BackendStatus {
    return { ...this.#status };
  }

  getDesktopHeaders(): Record<string, string> {
    return this.desktopToken ? { [DESKTOP_TOKEN_HEADER]: this.desktopToken } : {};
  }

  getBackendLogs(): BackendLogEntry[] {
    return this.#logs.map((entry) => ({ ...entry }));
  }

  getDiagnosticsSnapshot(): BackendDiagnosticsSnapshot {
    const { logsDir } = this.#options;
    return { ...this.#launchPaths, status: this.getStatus(), logsDir, logs: this.getBackendLogs() };
  }

  onStatusChange(listener: (status: BackendStatus) => void): Unsubscribe {
    // Being a set, it holds a function added twice just once, and the first unsubscribe removes
    // it.
    this.#statusListeners.add(listener);
    return () => void this.#statusListeners.delete(listener);
  }

  onBackendLog(listener: (entry: BackendLogEntry) => void): Unsubscribe {
    this.#logListeners.add(listener);
    return () => void this.#logListeners.delete(listener);
  }

  /** Sends a request, with the token, to a path under the base URL. */
  request(path: string, options: Omit<HttpRequest, 'headers'>): Promise<HttpAnswer> {
    // Plain joining keeps the path of the base URL, so the given path must begin with a slash. The
    // address is that of the current status, which changes when a start picks a port.
    return httpRequest(this.#status.apiBaseUrl + path, { ...options, headers: this.getDesktopHeaders() });
  }

  async start(): Promise<BackendStatus> {
    const { externalUrl, development, developmentPort: port } = this.#settings;
    if (externalUrl) {
      this.#advance({ state: 'ready', apiBaseUrl: externalUrl });
    } else if (!development) {
      // Still starting: another program took the port before the backend could.
      do await this.#startAt(await probeLoopbackPort(0));
      while (this.#status.state === 'starting');
    } else if (await isFree(port)) {
      // One attempt is enough: in development an exit is not treated as a lost port, so the state
      // does not remain starting.
      await this.#startAt(port);
    } else {
      const message = `Development backend port ${port} is already in use. Stop the process using it or set MIREVO_BACKEND_URL.`;
      this.#advance({ state: 'error', apiBaseUrl: backendBaseUrl(port), port, message });
    }
    return this.getStatus();
  }

  async stop(): Promise<void> {
    this.#stopped = true;
    // Published directly, since the gate in #advance has just closed. Port, process id and message
    // of the last status are kept.
    this.#publish({ ...this.#status, state: 'stopped' });
    const child = this.#process;
    this.#process = undefined;
    // A false result means that no signal was delivered, so there may be no exit event to wait
    // for.
    if (!child?.kill('SIGTERM')) return;
    // The timeout rejects the wait and leads to the forced kill, whose effect is not awaited.
    await once(child, 'exit', { signal: AbortSignal.timeout(STOP_LIMIT_MS) }).catch(() => child.kill('SIGKILL'));
  }

  async #startAt(port: number): Promise<void> {
    const address = { apiBaseUrl: backendBaseUrl(port), port };
    this.#advance({ state: 'starting', ...address });
    // A stop may have arrived during the port probe. From here until #process is set nothing is
    // awaited, so a stop cannot slip in between and miss the child.
    if (this.#stopped) return;

    const jarPath = join(this.#options.resourcesPath, 'backend', 'mirevo-local-backend.jar');
    this.#launchPaths.jarPath = jarPath;
    if (!existsSync(jarPath)) {
      const message = `Backend jar not found: ${jarPath}. Build it with "npm run build", or set MIREVO_BACKEND_URL to a running backend.`;
      this.#advance({ state: 'error', ...address, message });
      return;
    }
    // The data directory is the child's working directory, and spawning fails when that does not
    // exist.
    for (const directory of [this.#options.dataDir, this.#options.logsDir]) mkdirSync(directory, { recursive: true });

    const healthWait = new AbortController();
    const listens = new AbortController();
    // Ends the current pause between health attempts, so readiness is noticed without waiting it
    // out.
    const stopReading = this.onBackendLog(({ message }) => {
      if (message.includes('backend listening')) listens.abort();
    });
    try {
      const healthUrl = `${address.apiBaseUrl}/actuator/health`;
      // #run resolves only for a lost port and otherwise rejects; the health wait resolves with
      // nothing. If health wins, #run keeps watching, and the race has already taken charge of its
      // later rejection.
      const outcome = await Promise.race([
        this.#run(jarPath, port),
        waitForHealth(
          healthUrl,
          this.getDesktopHeaders(),
          this.#options.healthLimitMs,
          healthWait.signal,
          listens.signal,
        ),
      ]);
      // The state is left at starting, which is what makes start() try another port.
      if (outcome === 'port lost') return;
      // An answer may arrive while the last output of an ended process is awaited; it must not
      // count as ready.
      if (!this.#process) throw new Error('Backend exited before becoming healthy.');
      this.#advance({ state: 'ready', ...address, pid: this.#process.pid });
    } catch (error) {
      const message = errorMessage(error) || 'Backend did not become healthy in time.';
      this.#advance({ state: 'error', ...address, ...(this.#process && { pid: this.#process.pid }), message });
    } finally {
      stopReading();
      // Without this the polling would go on until its limit after the process has ended.
      healthWait.abort();
    }
  }

  /** Runs the process, and rejects when it cannot be started or has ended. */
  async #run(jarPath: string, port: number): Promise<'port lost'> {
    const child = await this.#spawn(jarPath, port).catch((error: unknown) => {
      this.#process = undefined;
      this.#record('stderr', `Failed to start backend process: ${errorMessage(error)}`);
      throw new Error(`Backend process failed to start: ${errorMessage(error)}`);
    });
    // Registered before the exit is awaited, so that a close following right after it is not
    // missed.
    const closed = new Promise((resolve) => child.once('close', resolve));
    await new Promise((resolve) => child.once('exit', resolve));
    // Cleared before the wait below, so that a stop or a health answer meanwhile sees the process
    // as gone.
    this.#process = undefined;
    // Exit can precede the end of the output. The wait is bounded because a descendant may hold
    // the pipes open.
    await Promise.race([closed, pause(LAST_OUTPUT_MS)]);
    const wasStarting = this.#status.state === 'starting' && !this.#settings.development;
    // The own process has ended, so a port that is still taken belongs to another program.
    if (wasStarting && !(await isFree(port))) return 'port lost';

    // One of the two is null: a process killed by SIGKILL reads "code n/a and signal SIGKILL".
    const cause = `code ${child.exitCode ?? 'n/a'} and signal ${child.signalCode ?? 'n/a'}`;
    this.#advance({ ...this.#status, state: 'error', message: `Backend exited with ${cause}.` });
    throw new Error(`Backend exited before becoming healthy with ${cause}.`);
  }

  async #spawn(jarPath: string, port: number): Promise<ChildProcess> {
    const { resourcesPath, dataDir, logsDir, env } = this.#options;
    const javaExecutable = resolveJavaExecutable(resourcesPath, env);
    this.#launchPaths.javaExecutable = javaExecutable;

    // Its standard input stays open and silent: a backend can tell by its end that the host was killed.
    const child = spawn(javaExecutable, backendArguments(this.#settings, this.#options, jarPath, port), {
      cwd: dataDir,
      env: backendEnvironment(this.#settings, env, port),
      windowsHide: true,
    });
    this.#process = child;

    // Colons are not allowed in Windows file names: 12:30:05.250Z becomes 12-30-05-250Z.
    const prefix = new Date().toISOString().replace(/[:.]/g, '-');
    for (const stream of ['stdout', 'stderr'] as const) {
      const logPath = join(logsDir, `${prefix}-backend.${stream}.log`);
      this.#launchPaths[`${stream}LogPath`] = logPath;
      captureBackendOutput(child[stream], logPath, this.desktopToken, (line) => this.#record(stream, line));
    }
    // Rejects if the child emits an error first, which is how a missing executable reaches the
    // caller.
    await once(child, 'spawn');
    return child;
  }

  #record(stream: BackendLogEntry['stream'], message: string): void {
    if (!message) return;
    const entry = { sequence: ++this.#sequence, timestamp: new Date().toISOString(), stream, message };
    // Entries come one at a time, so dropping a single one restores the limit.
    if (this.#logs.push(entry) > MAX_BACKEND_LOG_ENTRIES) this.#logs.shift();
    for (const listener of this.#logListeners) listener({ ...entry });
  }

  /** A stop is final: what a start under way learns afterwards changes nothing. */
  #advance(status: BackendStatus): void {
    if (!this.#stopped) this.#publish(status);
  }

  #publish(status: BackendStatus): void {
    // Stored before the listeners run, so one that asks for the status gets the new one.
    this.#status = status;
    for (const listener of this.#statusListeners) listener({ ...status });
  }
}
