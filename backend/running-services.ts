import { existsSync, mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { lockFile } from './process-lock.ts';

/**
 * Desktop and portals may run on the same data, and each clears up after those that were killed. Its process id does not
 * tell whether one still runs: after a restart of the computer another program may have it. So each holds a file of that
 * name in the data directory.
 */
export class RunningServices implements Disposable {
  readonly #folder: string;
  readonly #own: Disposable | undefined;

  constructor(dataDir: string) {
    this.#folder = join(dataDir, 'running');
    mkdirSync(this.#folder, { recursive: true, mode: 0o700 });
    this.#own = lockFile(this.#fileOf(process.pid));
  }

  /** Whether that is another service which still runs. What bears our own id was left by an earlier one. */
  isOther(pid: number): boolean {
    if (pid === process.pid || !isRunning(pid)) return false;
    // Earlier versions hold no file, nor does a service on other data.
    return !existsSync(this.#fileOf(pid)) || !this.#isFree(pid);
  }

  /** Once everything has been cleared up after them. */
  forgetKilled(): void {
    for (const name of readdirSync(this.#folder)) {
      if (/^\d+$/.test(name) && this.#isFree(Number(name))) rmSync(this.#fileOf(Number(name)), { force: true });
    }
  }

  [Symbol.dispose](): void {
    this.#own?.[Symbol.dispose]();
  }

  #fileOf(pid: number): string {
    return join(this.#folder, String(pid));
  }

  #isFree(pid: number): boolean {
    const lock = lockFile(this.#fileOf(pid));
    lock?.[Symbol.dispose]();
    return lock !== undefined;
  }
}

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return !(error instanceof Error && 'code' in error && error.code === 'ESRCH');
  }
}
