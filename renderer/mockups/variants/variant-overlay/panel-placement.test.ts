/*
 * Checks the side, offset and height limit that `placePanel` chooses for rows at different heights
 * in windows of different sizes, including a tie between both sides.
 */
import { expect, it } from 'vitest';
import { placePanel } from './panel-placement';

it.each([
  ['under a row near the top', 100, 1000, ['139px', 'auto', '450px', 'top']],
  ['under a row with as much room above', 480, 1000, ['519px', 'auto', '450px', 'top']],
  ['over a row near the bottom', 400, 700, ['auto', '299px', '390px', 'bottom']],
  ['in the room that a low window leaves', 60, 410, ['99px', 'auto', '300px', 'top']],
  ['in the middle, without room on either side', 280, 600, ['75px', 'auto', '450px', 'center']],
  ['in a window lower than itself', 150, 400, ['10px', 'auto', '380px', 'center']],
])('the panel opens %s', (_, top, windowHeight, expected) => {
  // Rows are 40 pixels high. With top 400 in a window of 700, 260 remain below and 400 above, so
  // the panel goes over the row.
  const placed = placePanel({ top, bottom: top + 40, left: 24, width: 800 }, windowHeight);
  expect([placed.top, placed.bottom, placed.maxHeight, placed.transformOrigin]).toEqual(expected);
  expect([placed.left, placed.width, placed.height]).toEqual(['24px', '800px', 'auto']);
});
