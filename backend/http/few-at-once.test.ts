/*
 * Floods one line with work that cannot finish yet, then checks that another line is served and
 * that an aborted call never begins.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { fewAtOnce } from './few-at-once.ts';

test('whoever asks a lot at once waits alone, and what nobody waits for any more is not begun', async () => {
  const { promise: answered, resolve: answer } = Promise.withResolvers<void>();
  const { signal } = new AbortController();
  let begun = 0;
  const begin = () => {
    begun++;
    return answered;
  };
  const flood = Array.from({ length: 50 }, () => fewAtOnce('anna', begin, signal));
  // It queues behind the flood, so its signal is looked at only when its turn comes.
  const abandoned = fewAtOnce('anna', begin, AbortSignal.abort());
  assert.equal(await fewAtOnce('bert', () => 'answer', signal), 'answer');
  assert.ok(begun < 8, `${begun} were begun at once`);
  answer();
  await Promise.all(flood);
  await assert.rejects(abandoned);
  assert.equal(begun, 50);
});
