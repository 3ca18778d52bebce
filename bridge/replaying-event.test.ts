/*
 * Checks for three capacities that early values are replayed asynchronously and to the first
 * listener alone, while later ones reach whoever is subscribed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setImmediate } from 'node:timers/promises';
import { replayingEvent } from './replaying-event.ts';

for (const [capacity, replayed] of [
  [0, []],
  [2, [2, 3]],
  [Infinity, [1, 2, 3]],
] as const) {
  test(`up to ${capacity} early values reach the first listener only, after it has subscribed`, async () => {
    const event = replayingEvent<number>(capacity);
    const first: number[] = [];
    const second: number[] = [];
    // With capacity 2, the arrival of 3 pushes out 1 and leaves 2 and 3.
    for (const value of [1, 2, 3]) event.emit(value);

    const unsubscribe = event.subscribe((value) => first.push(value));
    event.subscribe((value) => second.push(value));
    assert.equal(first.length, 0);
    // Replays are microtasks, which have all run before this resolves.
    await setImmediate();
    event.emit(4);
    unsubscribe();
    event.emit(5);

    assert.deepEqual(
      [first, second],
      [
        [...replayed, 4],
        [4, 5],
      ],
    );
  });
}
