/*
 * Logs when each queued step begins and ends, which shows that work of one name goes in turn, that
 * another name need not wait for it, and that work done alone is a border for both sides.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { Turns } from './turns.ts';

test('names wait for themselves, and what is done alone for everybody', async () => {
  const turns = new Turns();
  const log: string[] = [];
  const step = (name: string, wait: Promise<unknown>) => async () => {
    log.push(`${name} begins`);
    await wait;
    log.push(`${name} ends`);
  };
  const slow = Promise.withResolvers<void>();
  const all = [
    turns.of('a', step('a1', slow.promise)),
    turns.of('a', step('a2', Promise.resolve())),
    turns.of('b', () => Promise.reject(new Error('b1 fails'))).catch(() => log.push('b1 failed')),
    turns.of('b', step('b2', Promise.resolve())),
    turns.alone(step('alone', Promise.resolve())),
    turns.of('b', step('b3', Promise.resolve())),
  ];
  // The timer fires after the promise callbacks that are already due, so whatever does not depend
  // on `slow` is over by now: b2 ran although b1 failed, while `alone` still waits for a2, and b3
  // for `alone`.
  await setTimeout();
  assert.deepEqual(log.splice(0), ['a1 begins', 'b1 failed', 'b2 begins', 'b2 ends']);
  slow.resolve();
  await Promise.all(all);
  assert.deepEqual(log, ['a1 ends', 'a2 begins', 'a2 ends', 'alone begins', 'alone ends', 'b3 begins', 'b3 ends']);
});
