// The line between the host and the bridge script of one page.
import { randomUUID } from 'node:crypto';
import { EventEmitter } from 'node:events';
import { readFile } from 'node:fs/promises';
import { errorMessage } from '#shared/error-message';
import { isRecord } from '#shared/json';
import type { BlankPage } from './chromium.ts';
import { whileAlive } from './devtools-connection.ts';
import { connectWorlds } from './page/connect-worlds.ts';
import { installMenuBar } from './page/menu-bar.ts';
import type { FromPage, PageSetup, ToPage } from './page/messages.ts';
import { runBridgeScript } from './page/run-bridge-script.ts';
import { watchPage } from './page/watch-page.ts';

type RequestHandler = (event: object, ...args: unknown[]) => unknown;

/**
 * What `receive` passes on to the page's owner. The two excluded kinds end at `ipcMain`.
 */
export type PageEvent = Exclude<FromPage, { kind: 'invoke' | 'send' }>;

const WORLD = 'bridge';
/**
 * Shared by all pages. Registering a channel again replaces its handler.
 */
const requestHandlers = new Map<string, RequestHandler>();

export const ipcMain = Object.assign(new EventEmitter(), {
  handle: (channel: string, handler: RequestHandler) => void requestHandlers.set(channel, handler),
});

/**
 * A reviver for `JSON.parse`, so it finds bytes at any depth: `{"$bytes":"aGk="}` becomes a buffer
 * holding `hi`.
 */
function unpackBytes(_key: string, value: unknown): unknown {
  return isRecord(value) && typeof value.$bytes === 'string' ? Buffer.from(value.$bytes, 'base64') : value;
}

/** The functions in `page/` reach the page as their source text, so each uses nothing from outside itself. */
async function pageScripts({ preload, additionalArguments: argv = [] }: Electron.WebPreferences) {
  // Both scripts must carry the same secret, as the two worlds build their event names from it.
  const secret = randomUUID();
  const setup: PageSetup = { secret, argv, env: process.env };
  const parts = [connectWorlds, installMenuBar, watchPage].map((part) => `${part.name}: ${part.toString()}`);
  // The preload script becomes the body of a function, with `require` and `process` as its
  // parameters. The line break after it keeps a comment on its last line from swallowing the
  // closing brace.
  parts.push(`bridgeScript(require, process) {\n${preload ? await readFile(preload, 'utf8') : ''}\n}`);
  // Chromium runs these scripts in subframes as well, hence the test for the top window.
  return {
    main: `if (window === top) (${connectWorlds.toString()})('${secret}', 'main')`,
    isolated: `if (window === top) (${runBridgeScript.toString()})(${JSON.stringify(setup)}, {${parts.join(',')}})`,
  };
}

/** Installs the bridge script for every document to come. Resolves to the function that sends to the current one. */
export async function linkPage(
  { session, targetId }: BlankPage,
  preferences: Electron.WebPreferences,
  sender: { mainFrame: object },
  onEvent: (event: PageEvent) => void,
): Promise<(message: ToPage) => void> {
  // The bridge's world in the current document. Each new document replaces it, and messages sent
  // before the first one are dropped.
  let world: { id: number; uniqueId: string } | undefined;

  function deliver(message: ToPage, to = world): void {
    if (!to) return;
    // Stringified twice: the inner call makes the JSON, the outer one turns it into a string
    // literal that is valid inside the expression.
    const expression = `shellReceive(${JSON.stringify(JSON.stringify(message))})`;
    whileAlive(session.send('Runtime.evaluate', { expression, uniqueContextId: to.uniqueId }));
  }

  async function receive(message: FromPage): Promise<void> {
    const event = { sender, senderFrame: sender.mainFrame };
    if (message.kind === 'send') return void ipcMain.emit(message.channel, event, ...message.args);
    if (message.kind !== 'invoke') return onEvent(message);

    // After a reload the answer must not reach the new document, whose requests are numbered anew.
    const asker = world;
    // A missing handler and one that throws take the same path, so the page gets an answer with
    // the error's text.
    try {
      const handler = requestHandlers.get(message.channel);
      if (!handler) throw new Error(`No handler registered for '${message.channel}'`);
      deliver({ kind: 'answer', id: message.id, value: await handler(event, ...message.args) }, asker);
    } catch (error) {
      deliver({ kind: 'answer', id: message.id, error: errorMessage(error) }, asker);
    }
  }

  // The listeners are added before `Runtime.enable` is sent, because that command also reports
  // contexts that already exist.
  session.on('Runtime.executionContextCreated', ({ context }) => {
    // Subframes have a world of this name too. The main frame is the one whose id equals the
    // target's.
    if (context.name === WORLD && context.auxData?.frameId === targetId) world = context;
  });
  session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
    // Calls from an earlier document's world carry another context id and are ignored.
    if (name === 'shellPost' && executionContextId === world?.id) void receive(JSON.parse(payload, unpackBytes));
  });

  const scripts = await pageScripts(preferences);
  // Await `linkPage` before navigating: only documents created after these commands get the
  // scripts.
  await Promise.all([
    session.send('Page.enable', {}),
    session.send('Runtime.enable'),
    session.send('Runtime.addBinding', { name: 'shellPost', executionContextName: WORLD }),
    session.send('Page.addScriptToEvaluateOnNewDocument', { source: scripts.main }),
    session.send('Page.addScriptToEvaluateOnNewDocument', { source: scripts.isolated, worldName: WORLD }),
  ]);
  return deliver;
}
