/*
 * Tests the transfer helpers on a fake clock, so that waits of seconds pass at once and the order
 * of events is fixed. The asynchronous tests start their work, run all timers and only then await
 * the result; awaiting first would hang, as nothing would move the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { mapWithConcurrency } from './map-with-concurrency';
import { retryWithBackoff } from './retry-with-backoff';
import { formatEta, formatTransferSpeed, TransferSpeedLabeler } from './transfer-rate';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

describe('mapWithConcurrency', () => {
  it('keeps the limit and the order, whichever task ends first', async () => {
    let [running, most] = [0, 0];
    // The second runner works through 10, 30, 5 and 1 by 46 ms, while the first is busy with 50
    // until the end. The results still follow the input, since each is stored under its item's
    // index.
    const results = mapWithConcurrency([50, 10, 30, 5, 1], 2, async (ms) => {
      most = Math.max(most, ++running);
      await pause(ms);
      running--;
      return ms;
    });
    await vi.runAllTimersAsync();
    expect([await results, most]).toEqual([[50, 10, 30, 5, 1], 2]);
  });

  it('starts nothing after a failure, lets the running end, and throws the last failure', async () => {
    const ended: number[] = [];
    // The tasks of 10 and 20 ms both fail while the one of 30 still runs. The fourth item never
    // starts, so 1 is missing from `ended`, and the error of the 20 ms task is thrown as the later
    // one.
    const failure = mapWithConcurrency([30, 10, 20, 1], 3, async (ms) => {
      await pause(ms);
      ended.push(ms);
      if (ms < 30) throw new Error(`after ${ms}`);
    }).catch(String);
    await vi.runAllTimersAsync();
    expect([await failure, ended]).toEqual(['Error: after 20', [10, 20, 30]]);
  });
});

describe('retryWithBackoff', () => {
  it.each([
    ['doubles its waits up to the cap', true, [1000, 2000, 3000]],
    ['gives up at once on an error that is not worth retrying', false, []],
  ])('%s', async (_, retry, waits) => {
    const times: number[] = [];
    // `push` returns the new length, so each rejection carries the number of calls so far, and the
    // caught value tells how many attempts were made.
    const failure = retryWithBackoff(
      () => Promise.reject(times.push(Date.now())),
      4,
      1000,
      3000,
      () => retry,
    ).catch(Number);
    await vi.runAllTimersAsync();
    expect(await failure).toBe(waits.length + 1);
    // Allows the 15% of jitter, and 1 ms more because `Date.now` gives whole milliseconds.
    waits.forEach((wait, index) =>
      expect(Math.abs(Number(times[index + 1]) - Number(times[index]) - wait)).toBeLessThanOrEqual(wait * 0.15 + 1),
    );
  });
});

describe('transfer labels', () => {
  it.each([
    [-1, ''],
    [NaN, ''],
    [0.2, '1s'],
    [59.2, '60s'],
    [60, '1m'],
    [90, '1m 30s'],
    [119.6, '2m'],
    [3599, '59m 59s'],
    [3600, '1h'],
    [7199, '1h 59m'],
    [86400, '24h'],
  ])('%d seconds read %j', (seconds, text) => {
    expect(formatEta(seconds)).toBe(text);
  });

  it.each([
    [0, '0.0 B/s'],
    [9.96, '10.0 B/s'],
    [1023.9, '1024 B/s'],
    [1536, '1.5 KB/s'],
    [2 ** 41, '2048 GB/s'],
  ])('%d bytes a second read %j', (speed, text) => {
    // 1023.9 is still below the first step, so it stays in B/s and only its rounding makes it
    // 1024.
    expect(formatTransferSpeed(speed)).toBe(text);
  });

  it('waits two seconds, and does not slow down when a part starts again', () => {
    const labeler = new TransferSpeedLabeler();
    expect(labeler.label('a', 0.5, 8192)).toBeUndefined();
    vi.advanceTimersByTime(2000);
    // 0.1 would be 819 bytes, but the earlier 4096 count. Over two seconds that is 2048 B/s, and
    // the other 4096 bytes need 2 s more.
    expect(labeler.label('a', 0.1, 8192)).toBe('2.0 KB/s · ETA 2s');
    labeler.reset();
    // After the reset the same key has a new start, so the two seconds begin again.
    expect(labeler.label('a', 0.9, 8192)).toBeUndefined();
  });
});
