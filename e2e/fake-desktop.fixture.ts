import { existsSync, globSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

type Program = 'zenity' | 'xdg-open' | 'notify-send';

/** Scripts that stand in for the desktop's programs: they note how they were called and answer as told. */
export class FakeDesktop {
  readonly folder: string;

  constructor(folder: string) {
    this.folder = folder;
    mkdirSync(folder, { recursive: true });
    for (const program of ['zenity', 'xdg-open', 'notify-send']) {
      this.writeScript(
        program,
        // A call is noted once it is answered: the host takes no second one before.
        `(eval "$(cat "$0.answer" 2>/dev/null)")\ncode=$?\nprintf '%s\\0' "$@" '' >> "$0.calls"\nexit $code`,
      );
    }
    this.cancelDialogs();
  }

  /** From now on the open and save dialogs choose this path, and questions are answered with their first button. */
  answerDialogs(path = ''): void {
    writeFileSync(join(this.folder, 'zenity.path'), `${path}\n`);
    this.#answer('zenity', 'cat "$0.path"');
  }

  cancelDialogs(): void {
    this.fail('zenity', 1);
  }

  fail(program: Program, exitCode: number): void {
    this.#answer(program, `exit ${exitCode}`);
  }

  /** The arguments of each call so far. */
  calls(program: Program): string[][] {
    const notes = join(this.folder, `${program}.calls`);
    const calls = existsSync(notes) ? readFileSync(notes, 'utf8').split('\0\0').slice(0, -1) : [];
    return calls.map((call) => call.split('\0'));
  }

  forgetCalls(): void {
    for (const calls of globSync('*.calls', { cwd: this.folder })) rmSync(join(this.folder, calls));
    this.cancelDialogs();
  }

  writeScript(name: string, commands: string): string {
    const path = join(this.folder, name);
    writeFileSync(path, `#!/bin/sh\n${commands}\n`, { mode: 0o755 });
    return path;
  }

  #answer(program: Program, commands: string): void {
    writeFileSync(join(this.folder, `${program}.answer`), commands);
  }
}
