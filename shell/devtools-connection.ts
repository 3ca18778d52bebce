import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';

type Commands = ProtocolMapping.Commands;

interface Incoming {
  id?: number;
  sessionId?: string;
  method: string;
  params: unknown;
  result: never;
  error?: { message: string };
}

/** The DevTools protocol as the browser, or one of its pages, speaks it. */
export interface DevToolsSession {
  send<Method extends keyof Commands>(
    method: Method,
    ...params: Commands[Method]['paramsType']
  ): Promise<Commands[Method]['returnType']>;
  on<Event extends keyof ProtocolMapping.Events>(
    event: Event,
    listener: (...params: ProtocolMapping.Events[Event]) => void,
  ): void;
}

/** Speaks over the browser's pair of pipes, where every message is JSON and ends with a NUL. */
export function connectDevTools(output: Writable, input: Readable) {
  const calls = new Map<number, PromiseWithResolvers<never> & { sessionId: string }>();
  const emitters = new Map<string, EventEmitter>();
  let lastId = 0;

  function receive({ id, sessionId = '', method, params, result, error }: Incoming): void {
    if (id === undefined) {
      emitters.get(sessionId)?.emit(method, params);
      return;
    }
    if (error) calls.get(id)?.reject(new Error(error.message));
    else calls.get(id)?.resolve(result);
    calls.delete(id);
  }

  function session(sessionId: string): DevToolsSession {
    const emitter = new EventEmitter().setMaxListeners(0);
    emitters.set(sessionId, emitter);
    return {
      on: (event, listener) => void emitter.on(event, listener),
      send(method, ...[params]) {
        const call = { ...Promise.withResolvers<never>(), sessionId };
        calls.set(++lastId, call);
        output.write(`${JSON.stringify({ id: lastId, sessionId: sessionId || undefined, method, params })}\0`);
        return call.promise;
      },
    };
  }

  let unfinished = '';
  input.setEncoding('utf8').on('data', (piece: string) => {
    const messages = piece.split('\0');
    messages[0] = unfinished + messages[0];
    unfinished = messages.pop() ?? '';
    for (const message of messages) receive(JSON.parse(message));
  });
  // A broken pipe means that the browser has ended, which its process reports.
  for (const pipe of [input, output]) pipe.on('error', () => undefined);

  const browser = session('');
  browser.on('Target.detachedFromTarget', ({ sessionId }) => {
    emitters.delete(sessionId);
    for (const [id, call] of calls) {
      if (call.sessionId !== sessionId) continue;
      call.reject(new Error('The window was closed.'));
      calls.delete(id);
    }
  });

  async function attach(targetId: string): Promise<DevToolsSession> {
    const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true });
    return session(sessionId);
  }

  return { browser, attach, session };
}

/** For a command whose page may be gone by now, in which case nothing is left to do. */
export function whileAlive(command: Promise<unknown>): void {
  command.catch(() => undefined);
}
