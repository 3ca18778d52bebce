/*
 * Plays series of clicks through `clickRow`, each starting from the selection that the last one
 * returned, and checks `toggleShown` in both directions.
 */
import { expect, it } from 'vitest';
import { clickRow, type RangeSelection, toggleShown } from './range-selection';

const SHOWN = ['a', 'b', 'c', 'd', 'e'];
const ticked = ({ keys }: RangeSelection<string>) => [...keys].toSorted().join('');

// A capital stands for a click with Shift.
it.each([
  ['b D', 'bcd'],
  ['d B', 'bcd'],
  ['b E C', 'bcde'],
  ['a B e D', 'abde'],
  ['C', 'c'],
  ['b B', ''],
  ['x C', 'cx'],
])('the clicks %s tick "%s"', (clicks, expected) => {
  // Capitals sort before small letters, so `key < 'a'` is true for D and false for d.
  const selection = clicks
    .split(' ')
    .reduce<RangeSelection<string>>((last, key) => clickRow(last, SHOWN, key.toLowerCase(), key < 'a'), {
      keys: new Set(),
    });
  expect(ticked(selection)).toBe(expected);
});

it('ticks and unticks all shown rows, and no other', () => {
  // Only b of the shown rows is ticked, so the first call ticks the rest.
  const all = toggleShown({ keys: new Set(['b', 'x']) }, SHOWN);
  expect([ticked(all), ticked(toggleShown(all, SHOWN))]).toEqual(['abcdex', 'x']);
});
