/*
 * Drives `windowedData` with fake timers and reads that the test settles by hand, so that answers
 * can come late, out of order or not at all. `start` loads a first window; `move` shifts the view
 * and lets it rest, and `finish` settles one read by its index and returns the first item then
 * held.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { rendered } from '../../../screen.fixture';
import { windowedData } from './windowed-data';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** With chr1:0-3000 loaded. The data of a window are its name. */
async function start() {
  const view = signal({ chr: 'chr1', start: 1000, end: 2000 });
  const reads: { name: string; answer(): void; fail(): void }[] = [];
  // `windowedData` sets up an effect, which needs an injection context.
  const held = TestBed.runInInjectionContext(() =>
    windowedData(view, ({ chr, start, end }) => {
      const name = `${chr}:${start}-${end}`;
      return new Promise<string[]>((resolve, reject) =>
        reads.push({ name, answer: () => resolve([name]), fail: () => reject(new Error('gone')) }),
      );
    }),
  );
  async function move(chr: string, start: number, end: number, restFor = 400) {
    view.set({ chr, start, end });
    // The effect has to see the new view and start its timer before the clock is advanced.
    await rendered();
    await vi.advanceTimersByTimeAsync(restFor);
    await rendered();
  }
  async function finish(index: number, how: 'answer' | 'fail' = 'answer') {
    reads[index]?.[how]();
    await rendered();
    return held.items()[0];
  }
  await move('chr1', 1000, 2000);
  await finish(0);
  // Leaves out the first read, made by `start` itself; indexes for `finish` still count it as 0.
  return { held, move, finish, asked: () => reads.slice(1).map(({ name }) => name) };
}

it('reads once the view rests near an edge, and never beyond 10 Mbp', async () => {
  const { move, asked } = await start();
  await move('chr1', 100, 1100);
  await move('chr1', 1800, 2800);
  await move('chr1', 0, 12e6);
  // One millisecond short of the delay, so the next move cancels this read. That move, to
  // 1900-2900, needs 200 bases of margin and so reaches 3100, past the loaded 3000.
  await move('chr1', 5000, 6000, 399);
  await move('chr1', 1900, 2900);
  expect(asked()).toEqual(['chr1:900-3900']);
});

it('shows nothing of another chromosome, however slow or failing the answers', async () => {
  const { held, move, finish } = await start();
  await move('chr2', 1000, 2000);
  expect(held.items()).toEqual([]);
  await move('chr3', 1000, 2000);
  expect(await finish(1)).toBeUndefined();
  expect(await finish(2, 'fail')).toBeUndefined();
});

it('is not overtaken by the answer for a place that the view has left again', async () => {
  const { move, finish } = await start();
  await move('chr1', 9000, 10_000);
  await move('chr1', 1000, 2000);
  // Read 2 is for the view as it is now; read 1, for 9000-10000, answers afterwards and must
  // change nothing.
  await finish(2);
  expect(await finish(1)).toBe('chr1:0-3000');
});

it('keeps its data after a failure, and tries again at the next move', async () => {
  const { move, finish } = await start();
  await move('chr1', 2000, 3000);
  expect(await finish(1, 'fail')).toBe('chr1:0-3000');
  // The window asked for, 1000-4000, would cover this view; the failure alone causes the new read.
  await move('chr1', 2001, 3001);
  expect(await finish(2)).toBe('chr1:1001-4001');
});

it('makes up for a refetch that was wanted while the view was too wide', async () => {
  const { held, move, asked } = await start();
  await move('chr1', 0, 12e6);
  // Too wide to read, so this forgets the window last asked for. Otherwise 0-3000 would still
  // cover the view on its return and nothing would be read.
  held.refetch();
  await move('chr1', 1000, 2000);
  expect(asked()).toEqual(['chr1:0-3000']);
});
