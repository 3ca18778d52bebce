/*
 * Checks the timing of the simulated upload to the millisecond, with a fake clock and fixed random
 * draws. The upload is created in an injection context, which ties its timers to the life of that
 * context.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { simulatedUpload } from './simulated-upload';

const PACE = { nextFileMs: 400, tickMs: 120, leastStep: 4, mostStep: 11 };
const FILE = { name: 'S1.vcf.gz', size: 1, type: 'vcf' } as const;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// Steps of 4 need 25 ticks to reach 100; steps just under 11 need 10, as nine stay below 99. With
// three files the last starts after two waits of 400 ms, so it is sent at 800 + 3000 = 3800 ms.
it.each([
  { draw: 0, count: 1, lastIsSentAfter: 25 * 120 },
  { draw: 0.999, count: 1, lastIsSentAfter: 10 * 120 },
  { draw: 0, count: 3, lastIsSentAfter: 2 * 400 + 25 * 120 },
  { draw: 0, count: 0, lastIsSentAfter: 0 },
])('sends $count files of one name with draws of $draw', ({ draw, count, lastIsSentAfter }) => {
  vi.spyOn(Math, 'random').mockReturnValue(draw);
  const upload = TestBed.runInInjectionContext(() => simulatedUpload(PACE));
  const whenDone = vi.fn<() => void>();
  upload.start(
    Array.from({ length: count }, () => FILE),
    whenDone,
  );
  // With no files there is no last one, and the upload counts as complete.
  const progress = () => upload.files().at(-1)?.progress ?? 100;
  if (count > 0) {
    vi.advanceTimersByTime(lastIsSentAfter - 1);
    expect(progress()).toBeLessThan(100);
    vi.advanceTimersByTime(1);
  }
  expect(progress()).toBe(100);
  // The callback follows 600 ms after the last file is sent, even when there was none.
  vi.advanceTimersByTime(599);
  expect(whenDone).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(whenDone).toHaveBeenCalledOnce();
});

it('stops with its screen', () => {
  const upload = TestBed.runInInjectionContext(() => simulatedUpload(PACE));
  upload.start([FILE, FILE], () => expect.unreachable());
  // After the first tick at 120 ms and before the second file's turn at 400 ms, so the upload is
  // cut off midway.
  vi.advanceTimersByTime(200);
  TestBed.resetTestingModule();
  expect(vi.getTimerCount()).toBe(0);
});
