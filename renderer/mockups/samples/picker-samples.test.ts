/*
 * Checks that a text is looked for in name, project and patient id, but not in the sequencing type
 * or the status.
 */
import { expect, it } from 'vitest';
import { findPickerSamples } from './picker-samples';

it.each([
  ['', '1 2 3 4 5 6 7 8 9 10'],
  ['pt-', '1 2 3 4 5 6 7 8 9 10'],
  [' panel ', '3 4'],
  ['rare', '5 6 7'],
  ['10482', '1 2'],
  ['wes', ''],
  ['wgs', ''],
  ['ready', ''],
])('"%s" finds the samples %s', (text, found) => {
  expect(
    findPickerSamples(text)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(found);
});
