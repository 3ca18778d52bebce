/*
 * Pins the limits at which a score or a change takes another look, the wording of the numbers, and
 * the columns of the demonstration.
 */
import { expect, it } from 'vitest';
import { changeChip, DEMO_COLUMNS, scoreChip } from './splice-strength';

// Each limit belongs to the weaker look: 9 is strong, 9.01 strongest. The space in patterns such
// as `/strong /` keeps them from matching "strongest". Both 0 and -0.4 read "0", but only an exact
// 0 is faint.
it.each([
  [9.01, '9', /strongest/],
  [9, '9', /strong /],
  [7, '7', /middling/],
  [5, '5', /weak /],
  [3, '3', /weakest/],
  [-2, '-2', /weakest/],
  [-0.4, '0', /weakest/],
  [0, '0', /faint/],
  [NaN, undefined, undefined],
  [undefined, undefined, undefined],
])('draws the score %d as %s', (score, text, look) => {
  const chip = scoreChip(score);
  expect(chip?.text).toBe(text);
  if (look) expect(chip?.look).toMatch(look);
});

// The look follows the unrounded change: 0.5 and 0.51 both read "+0.5", yet only the second is
// coloured.
it.each([
  [0, '-', /muted/],
  [0.04, '+0.0', /muted/],
  [0.5, '+0.5', /muted/],
  [-0.5, '-0.5', /muted/],
  [0.51, '+0.5', /success/],
  [-0.51, '-0.5', /error/],
])('draws the change %d as %s', (change, text, look) => {
  expect(changeChip(change)).toEqual({ text, look: expect.stringMatching(look) });
});

it('rounds to two decimals in the tooltip', () => expect(scoreChip(7.456)?.title).toBe('Score: 7.46'));

it('has a demonstration with two mutations and two changes', () => {
  expect(DEMO_COLUMNS).toHaveLength(39);
  expect(DEMO_COLUMNS.filter(({ isMutation }) => isMutation).map(({ position }) => position)).toEqual([10, 28]);
  // At 8 the score falls from 10 - 3 = 7 to 0; at 27 it rises from 0 to 8.5.
  expect(DEMO_COLUMNS.filter(({ donorDiff }) => donorDiff).map((one) => [one.position, one.donorDiff])).toEqual([
    [8, -7],
    [27, 8.5],
  ]);
});
