/*
 * Checks the path strings that `stepPaths` draws for a view, and the brush means as `meanText`
 * prints them.
 */
import { expect, it } from 'vitest';
import { CnvAxis } from './cnv-view';
import { brushStats, meanText, stepPaths } from './log2-segments';

const SEGMENTS = [
  { start: 0, end: 10, log2: -Infinity },
  { start: 100, end: 110, log2: 1 },
  { start: 110, end: 150, log2: 0 },
  { start: 170, end: 190, log2: -1.3 },
];

it('draws the segments of the view, holding a value across a gap', () => {
  // One pixel per base. The gap 150-170 is shorter than the 40 bases of the segment before it, so
  // the line runs on.
  const axis = new CnvAxis({ chr: 'chr1', start: 100, end: 200 }, 100);
  expect(stepPaths(SEGMENTS, axis, 500)).toEqual({ path: 'M0.0 150.0H10.0V250.0H70.0V380.0H90.0', gaps: '' });
});

it('sets a stretch without bins apart', () => {
  const axis = new CnvAxis({ chr: 'chr1', start: 0, end: 110 }, 110);
  // Here 90 bases are missing after a segment of 10, so the stretch goes to `gaps`.
  const segments = [{ start: 0, end: 10, log2: 0 }, ...SEGMENTS.slice(1, 2)];
  expect(stepPaths(segments, axis, 500)).toEqual({
    path: 'M0.0 250.0H10.0M100.0 250.0V150.0H110.0',
    gaps: 'M10.0 250.0H100.0',
  });
});

it('keeps a value below the range in sight', () => {
  expect(stepPaths(SEGMENTS, new CnvAxis({ chr: 'chr1', start: 0, end: 50 }, 100), 500).path).toBe('M0.0 499.0H20.0');
});

// Segments count equally, whatever their length: 100-200 gives (1 + 0 - 1.3) / 3 = -0.10.
it.each([
  [105, 120, '+0.50'],
  [120, 130, '0'],
  [100, 200, '-0.10'],
  [155, 165, '—'],
])('gives the mean from %d to %d as %s', (start, end, text) => {
  expect(meanText(brushStats(SEGMENTS, { start, end }).meanLog2)).toBe(text);
});
