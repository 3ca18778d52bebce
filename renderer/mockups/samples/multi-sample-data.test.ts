/*
 * Checks which samples a text finds, comparing the public ids without their SMP- prefix; smp-100
 * leaves out the tenth, whose number is 1010.
 */
import { expect, it } from 'vitest';
import { findSamples } from './multi-sample-data';

it.each([
  [undefined, '1001 1002 1003 1004 1009'],
  ['  ', '1001 1002 1003 1004 1009'],
  [' CARDIO ', '1005 1006'],
  ['8821', '1001 1002'],
  ['cohort', '1005 1006 1007 1008'],
  ['smp-100', '1001 1002 1003 1004 1005 1006 1007 1008 1009'],
  ['xyz', ''],
])('"%s" finds %s', (text, found) => {
  expect(
    findSamples(text)
      .map(({ publicId }) => publicId.slice(4))
      .join(' '),
  ).toBe(found);
});
