/*
 * Checks how stored column settings are cleaned up and how the table fills the room it has.
 */
import { expect, it } from 'vitest';
import { filledWidths, initialColumnWidths, initialVisibleColumns, shownColumns, tableWidth } from './column-layout';

it('what is stored counts as far as it names a column and fits', () => {
  expect(initialVisibleColumns(['gone'])).toEqual(['project', 'status', 'assignment']);
  expect(initialVisibleColumns(['gone', 'metrics'])).toEqual(['metrics']);
  expect(initialColumnWidths({ sample: 20, reads: 900 })).toMatchObject({ sample: 50, reads: 600, status: 130 });
});

// The default columns need 40 + 220 + 130 + 160 + 170 = 720 pixels, and a smaller room does not
// shrink them. At most, four columns of 600 and the checkbox make 2440.
it.each([
  [500, 720],
  [1002, 1002],
  [9000, 2440],
])('in a room of %i px the table is %i px wide', (room, width) => {
  const shown = shownColumns(initialVisibleColumns(null));
  expect(tableWidth(shown, filledWidths(shown, initialColumnWidths(null), room))).toBe(width);
});
