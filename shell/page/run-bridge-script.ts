/*
 * Gives the bridge script an `electron` object whose calls become JSON messages for the host.
 * Outgoing messages pass through `post`; those from the host arrive in `shellReceive`, which sets
 * the menu, calls listeners or settles an earlier `invoke`. The receiver and the page watchers are
 * in place before the bridge script runs.
 */
import type { connectWorlds } from './connect-worlds.ts';
import type { installMenuBar } from './menu-bar.ts';
import type { FromPage, PageSetup, ToPage } from './messages.ts';
import type { watchPage } from './watch-page.ts';

interface Parts {
  connectWorlds: typeof connectWorlds;
  installMenuBar: typeof installMenuBar;
  watchPage: typeof watchPage;
  bridgeScript: (require: () => object, process: Pick<PageSetup, 'argv' | 'env'>) => void;
}

/** Runs in the page's isolated world, and gives the bridge script what a sandboxed one has under Electron. */
export function runBridgeScript({ secret, argv, env }: PageSetup, parts: Parts): void {
  const requests = new Map<number, PromiseWithResolvers<unknown>>();
  const listeners: { channel: string; listener: (event: object, ...args: unknown[]) => void }[] = [];
  let lastRequest = 0;

  // `JSON.stringify` calls this for values at every depth, so bytes nested in arguments are packed
  // too: the bytes 1, 2, 3 become `{ $bytes: 'AQID' }`.
  function packBytes(_key: string, value: unknown): unknown {
    return value instanceof Uint8Array ? { $bytes: value.toBase64() } : value;
  }
  const post = (message: FromPage) => shellPost(JSON.stringify(message, packBytes));
  const setMenu = parts.installMenuBar((id) => post({ kind: 'menu', id }));

  globalThis.shellReceive = (json) => {
    const message: ToPage = JSON.parse(json);
    if (message.kind === 'menu') {
      setMenu(message.items);
    } else if (message.kind === 'send') {
      for (const { channel, listener } of listeners) if (channel === message.channel) listener({}, ...message.args);
    } else {
      // Only a missing `error` means success, so an empty error text still rejects. An id that is
      // not waiting is ignored.
      if (message.error === undefined) requests.get(message.id)?.resolve(message.value);
      else requests.get(message.id)?.reject(new Error(message.error));
      requests.delete(message.id);
    }
  };

  const electron = {
    contextBridge: { exposeInMainWorld: parts.connectWorlds(secret, 'isolated') },
    ipcRenderer: {
      on: (channel: string, listener: () => void) => listeners.push({ channel, listener }),
      send: (channel: string, ...args: unknown[]) => post({ kind: 'send', channel, args }),
      invoke: (channel: string, ...args: unknown[]) => {
        const request = Promise.withResolvers();
        // Stored before the message is posted, so that an answer always finds its request. Ids
        // start at 1.
        requests.set(++lastRequest, request);
        post({ kind: 'invoke', id: lastRequest, channel, args });
        return request.promise;
      },
    },
  };

  parts.watchPage(post);
  parts.bridgeScript(() => electron, { argv, env });
  // Not reached if the bridge script throws.
  post({ kind: 'start' });
}
