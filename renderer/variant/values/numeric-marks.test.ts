/*
 * Pins how numbers are written and which marks they get, above all exactly at the thresholds.
 */
import { expect, it } from 'vitest';
import { numericMarks, type NumericReading, numericText } from './numeric-marks';

it('a number keeps its significant digits, and an empty one says so', () => {
  // Three significant digits turn 0.05 into "0.0500", and two force 123 into exponent form. A
  // precision of 0 counts as none.
  for (const [value, precision, text] of [
    [0.05, 3, '0.0500'],
    [1.5e-7, 3, '1.50e-7'],
    [123, 2, '1.2e+2'],
    [0, 2, '0.0'],
    [1234, 0, '1234'],
    [null, 3, 'N/A'],
    [undefined, 3, ''],
  ] as const)
    expect(numericText(value, precision)).toBe(text);
});

it('a number is benign beyond one threshold and pathogenic up to the other', () => {
  const frequency = { benign: 0.05, pathogenic: 0.0001 };
  // The multiplier of -1 reverses the scale: 7.52 is pathogenic because -7.52 is not above -7.52.
  const phyloP = { benign: 3.71, pathogenic: 7.52, multiplier: -1 };
  // In the last case the type adds its mark to that of the threshold instead of replacing it, with
  // benign first.
  const cases: [NumericReading, string[]][] = [
    [{ ...frequency, value: 0.05 }, []],
    [{ ...frequency, value: 0.0501 }, ['benign']],
    [{ ...frequency, value: 0.0001 }, ['pathogenic']],
    [{ ...frequency, value: 0 }, ['pathogenic']],
    [{ ...phyloP, value: 3.71 }, []],
    [{ ...phyloP, value: 3.7 }, ['benign']],
    [{ ...phyloP, value: 7.52 }, ['pathogenic']],
    [{ value: 1, benign: 0 }, ['benign']],
    [{ value: 1, type: 'Uncertain_significance' }, ['uncertain']],
    [{ ...frequency, value: 0.5, type: 'Likely_pathogenic' }, ['benign', 'pathogenic']],
  ];
  // The reading serves as the message, so a failure names its case.
  for (const [reading, marks] of cases) expect(numericMarks(reading), JSON.stringify(reading)).toEqual(marks);
});
