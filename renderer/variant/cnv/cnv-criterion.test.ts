/*
 * Guards the criterion catalog against lost or blank entries, and the lookup against accepting
 * codes that only resemble a known one.
 */
import { expect, it } from 'vitest';
import { CnvCriterion, getValueTyped } from './cnv-criterion';

it('holds every criterion of losses and gains, with a text', () => {
  const entries = Object.values(CnvCriterion);
  const inSection = (kind: string) =>
    [1, 2, 3, 4, 5].map(
      (section) => entries.filter((one) => one.name.startsWith(kind) && one.section === section).length,
    );
  expect([inSection('LOSS'), inSection('GAIN')]).toEqual([
    [2, 18, 3, 15, 8],
    [2, 15, 3, 15, 8],
  ]);
  // The dot matches no line break, so a description must also be a single line.
  expect(entries.filter(({ description }) => !/^.{9,408}$/.test(description))).toEqual([]);
});

// One leading underscore is dropped, not two, and case matters. A gain has 2H_1 and 2H_2 but no
// bare 2H.
it.each([
  ['_LOSS_2D_3', 'LOSS_2D_3'],
  ['__LOSS_1A', undefined],
  ['loss_1a', undefined],
  ['GAIN_2H', undefined],
])('looks up %s', (code, name) => {
  expect(getValueTyped(code)?.name).toBe(name);
});
