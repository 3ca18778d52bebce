import { setImmediate } from 'node:timers/promises';

const WORK_MS = 5;

let lastPause: Promise<unknown> = Promise.resolve();

/**
 * Goes through a list whose items cost time: every few milliseconds other requests are answered, and the rest is left
 * out once the asker has gone. Lists that several requests go through at once take turns.
 */
export async function* withPauses<Item>(items: Iterable<Item>, signal?: AbortSignal): AsyncGenerator<Item> {
  let since = performance.now();
  for (const item of items) {
    if (performance.now() - since >= WORK_MS) {
      await (lastPause = lastPause.then(() => setImmediate()));
      signal?.throwIfAborted();
      since = performance.now();
    }
    yield item;
  }
}
