/*
 * Queues eight requests from two accounts and from callers without one, and reads the fairness of
 * the line from the order in which they begin.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { turnToBegin } from './turn-to-begin.ts';

test('accounts take turns, and of all who have none the last goes first', async () => {
  const begun: string[] = [];
  const ask = (sender: number | undefined, name: string) => turnToBegin(sender).then(() => void begun.push(name));
  await Promise.all([
    ...['a1', 'a2', 'a3'].map((name) => ask(1, name)),
    ...['b1', 'b2'].map((name) => ask(2, name)),
    ...['x1', 'x2', 'x3'].map((name) => ask(undefined, name)),
  ]);
  // "a1" begins at once, as nobody else waits yet. Then each round takes one of every sender: a2
  // b1 x3, then a3 b2 x2, and x1 is left.
  assert.equal(begun.join(' '), 'a1 a2 b1 x3 a3 b2 x2 x1');

  // What takes long holds no turn.
  void turnToBegin(1).then(() => new Promise(() => {}));
  await ask(1, 'a4');
  assert.equal(begun.at(-1), 'a4');
});
