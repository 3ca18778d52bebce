import { execFile, spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';

/** A screen of its own with a window manager, seen from outside as a user would see it. */
export class Display {
  env: NodeJS.ProcessEnv = {};
  readonly #programs: ChildProcess[] = [];

  async start(): Promise<void> {
    const server = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '1600x1100x24', '-nolisten', 'tcp', '-noreset']);
    const [number] = await once(server.stdout, 'data');
    this.env = { DISPLAY: `:${parseInt(String(number))}` };
    this.#programs.push(spawn('openbox', { env: { ...process.env, ...this.env }, stdio: 'ignore' }), server);
    while (!(await this.run('xprop', '-root', '_NET_CLIENT_LIST')).includes('window id')) await pause(20);
  }

  /** The output of an X program; empty when it fails, as it does on a window that has just closed. */
  async run(program: string, ...args: string[]): Promise<string> {
    const finished = promisify(execFile)(program, args, { env: { ...process.env, ...this.env } });
    return finished.then(
      ({ stdout }) => stdout.trim(),
      () => '',
    );
  }

  /** The windows on the screen, oldest first. */
  async windows(): Promise<{ id: string; size: string; place: string; properties: string }[]> {
    const ids = (await this.run('xprop', '-root', '_NET_CLIENT_LIST')).match(/0x\w+/g) ?? [];
    const listed = await Promise.all(
      ids.map(async (id) => {
        const info = await this.run('xwininfo', '-id', id);
        const value = (name: string) => new RegExp(`${name}: +(-?\\d+)`).exec(info)?.[1];
        return {
          isShown: info.includes('IsViewable'),
          id: String(Number(id)),
          size: `${value('Width')}x${value('Height')}`,
          place: `${value('Absolute upper-left X')},${value('Absolute upper-left Y')}`,
          properties: await this.run(
            'xprop',
            '-id',
            id,
            '_NET_WM_NAME',
            '_NET_WM_STATE',
            '_NET_WM_ALLOWED_ACTIONS',
            'WM_NORMAL_HINTS',
          ),
        };
      }),
    );
    // A new window is listed for a moment, and may be hidden and given its size before it is measured.
    return listed.filter(({ isShown }) => isShown);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    for (const program of this.#programs) if (program.kill()) await once(program, 'exit');
  }
}
