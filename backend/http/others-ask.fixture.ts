import assert from 'node:assert/strict';
import { setTimeout } from 'node:timers/promises';

const LONGEST_WAIT_MS = 1000;

/**
 * Somebody asks for something else again and again until the work is done. One thread answers everybody: what it computes
 * meanwhile is how long they wait, and on a busy machine no longer, unlike the clock.
 */
export async function whileOthersAsk<Result>(ask: () => Promise<unknown>, work: Promise<Result>): Promise<Result> {
  const state = { isDone: false };
  const done = work.finally(() => (state.isDone = true));
  do {
    const before = process.threadCpuUsage();
    await ask();
    const { user, system } = process.threadCpuUsage(before);
    const waited = Math.round((user + system) / 1000);
    assert.ok(waited < LONGEST_WAIT_MS, `Others waited ${waited} ms.`);
    await Promise.race([done, setTimeout(100)]);
  } while (!state.isDone);
  return done;
}
