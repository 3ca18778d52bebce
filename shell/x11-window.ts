// What the DevTools protocol cannot do to a window: hide it, and tell the window manager how to treat it.
import { setTimeout as pause } from 'node:timers/promises';
import x11, { type Client } from 'x11';
import type { Display } from './screen.ts';

const WAIT_LIMIT_MS = 5000;
const TITLE_BAR_HEIGHT = 40;
const UNMAP_NOTIFY = 18;
const SIZE_HINT = { position: 1, least: 16, most: 32 };
const MOTIF = { functionsAndDecorations: 3, resize: 2, move: 4, minimize: 8, maximize: 16, close: 32 };

export interface X11Window {
  id: number;
  hide(): Promise<void>;
  show(options: Electron.BrowserWindowConstructorOptions, display: Display, takeFocus: boolean): Promise<void>;
}

let connection: Promise<{ client: Client; root: number } | undefined> | undefined;

function connect() {
  return (connection ??= new Promise((resolve) => {
    x11
      .createClient((error, display) =>
        resolve(error ? undefined : { client: display.client, root: display.screen[0]?.root ?? 0 }),
      )
      .on('error', () => resolve(undefined));
  }));
}

/** Resolves to nothing when the request fails: any window may be gone by the time it is asked about. */
function ask<Value>(request: (callback: (error: Error | null, value: Value) => boolean) => void) {
  return new Promise<Value | undefined>((resolve) =>
    request((error, value) => {
      resolve(error ? undefined : value);
      return true;
    }),
  );
}

async function waitFor<Value>(look: () => Promise<Value | undefined>): Promise<Value | undefined> {
  for (const started = performance.now(); performance.now() - started < WAIT_LIMIT_MS; await pause(5)) {
    const found = await look();
    if (found) return found;
  }
  return undefined;
}

/** Resolves to nothing without an X server. */
export async function findX11Window(titlePart: string): Promise<X11Window | undefined> {
  const server = process.env.DISPLAY ? await connect() : undefined;
  if (!server) return undefined;
  const { client, root } = server;

  const atom = async (name: string) => (await ask<number>((done) => client.InternAtom(false, name, done))) ?? 0;

  async function read(window: number, name: string): Promise<Buffer> {
    const property = await atom(name);
    const answer = await ask<{ data: Buffer }>((done) => client.GetProperty(0, window, property, 0, 0, 4096, done));
    return answer?.data ?? Buffer.alloc(0);
  }

  /** The window manager's list, or the screen's own children where there is no manager. */
  async function topWindows(): Promise<number[]> {
    const managed = [...new Uint32Array(Uint8Array.from(await read(root, '_NET_CLIENT_LIST')).buffer)];
    if ((await read(root, '_NET_SUPPORTING_WM_CHECK')).length > 0) return managed;
    return (await ask<{ children: number[] }>((done) => client.QueryTree(root, done)))?.children ?? [];
  }

  const id = await waitFor(async () => {
    const windows = await topWindows();
    const titles = await Promise.all(windows.map((window) => read(window, '_NET_WM_NAME')));
    return windows[titles.findIndex((title) => title.includes(titlePart))];
  });
  if (!id) return undefined;

  const write = async (name: string, type: string, values: number[]) =>
    client.ChangeProperty(0, id, await atom(name), await atom(type), 32, values);

  return {
    id,
    async hide() {
      client.UnmapWindow(id);
      // A minimised window is unmapped already, so the manager has to be told.
      const notice = Buffer.from(new Uint32Array([UNMAP_NOTIFY, root, id, 0, 0, 0, 0, 0]).buffer);
      client.SendEvent(root, false, x11.eventMask.SubstructureRedirect | x11.eventMask.SubstructureNotify, notice);
      await waitFor(async () => !(await read(id, 'WM_STATE'))[0]);
    },
    // A window manager reads all of this when the window is mapped.
    async show(options, { workArea, scaleFactor }, takeFocus) {
      const fixed = options.resizable === false;
      const [width = 0, height = 0] = fixed ? [options.width, options.height] : [options.minWidth, options.minHeight];
      // On a low screen the buttons at the window's foot must stay within reach.
      const least = [Math.min(width, workArea.width), Math.min(height, workArea.height - TITLE_BAR_HEIGHT)];
      const size = least.map((length) => Math.round(length * scaleFactor));
      const hints = SIZE_HINT.position | SIZE_HINT.least | (fixed ? SIZE_HINT.most : 0);
      await write('WM_NORMAL_HINTS', 'WM_SIZE_HINTS', [
        hints,
        0,
        0,
        0,
        0,
        ...size,
        ...size,
        ...Array<number>(9).fill(0),
      ]);

      const unless = (option: boolean | undefined, flag: number) => (option === false ? 0 : flag);
      const functions =
        unless(options.resizable, MOTIF.resize) |
        unless(options.movable, MOTIF.move) |
        unless(options.minimizable, MOTIF.minimize) |
        unless(options.maximizable, MOTIF.maximize) |
        MOTIF.close;
      await write('_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', [
        MOTIF.functionsAndDecorations,
        functions,
        unless(options.frame, 1),
        0,
        0,
      ]);

      // Only the manager knows how much room its frame takes on a small screen.
      const tooLarge = !fixed && ((options.width ?? 0) >= workArea.width || (options.height ?? 0) >= workArea.height);
      const states = [
        options.alwaysOnTop && '_NET_WM_STATE_ABOVE',
        options.skipTaskbar && '_NET_WM_STATE_SKIP_TASKBAR',
        tooLarge && '_NET_WM_STATE_MAXIMIZED_HORZ',
        tooLarge && '_NET_WM_STATE_MAXIMIZED_VERT',
      ];
      await write('_NET_WM_STATE', 'ATOM', await Promise.all(states.flatMap((state) => (state ? [atom(state)] : []))));
      if (!takeFocus) await write('_NET_WM_USER_TIME', 'CARDINAL', [0]);
      client.MapWindow(id);
    },
  };
}
