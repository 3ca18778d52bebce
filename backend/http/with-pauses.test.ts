/*
 * Aborts a slow walk through a list from an immediate, which runs only if `withPauses` yields to
 * the event loop.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { withPauses } from './with-pauses.ts';

test('others come in while a long list is gone through, and it ends when its asker has gone', async () => {
  const asker = new AbortController();
  setImmediate(() => asker.abort());
  async function work(): Promise<void> {
    for await (const _ of withPauses(Array.from({ length: 1000 }), asker.signal)) {
      // Blocks for 1 ms without giving way.
      for (const start = performance.now(); performance.now() - start < 1;);
    }
  }
  await assert.rejects(work(), { name: 'AbortError' });
});
