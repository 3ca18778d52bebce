/*
 * Checks the labels for file sizes and ages against fixed values.
 */
import { expect, it } from 'vitest';
import { formatLastOpened, formatSize } from './recent-file-labels';

it('writes sizes with one decimal from kilobytes on', () => {
  // A missing size counts as zero, 1536 bytes are 1.5 times 1024, and beyond terabytes the number
  // grows instead of the unit.
  const sizes = [undefined, 512, 1536, 1024 ** 2, 1024 ** 5].map((size) => formatSize(size));
  expect(sizes).toEqual(['0 B', '512 B', '1.5 KB', '1.0 MB', '1024.0 TB']);
});

it.each([
  [-600, 'Just now'],
  [90, '2m ago'],
  [3580, '1h ago'],
  [23.6 * 3600, '1d ago'],
  [35 * 86_400, new Date(0).toLocaleDateString()],
])('writes %i seconds ago as %s', (seconds, text) => {
  expect(formatLastOpened(new Date(0).toISOString(), seconds * 1000)).toBe(text);
});
