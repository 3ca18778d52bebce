/*
 * Pins the texts that the pipes show, edge cases included. The pipes inject nothing, so they are
 * constructed directly, without the test bed.
 */
import { describe, expect, it, vi } from 'vitest';
import { AppDatePipe } from './app-date-pipe';
import { CustomDecimalPipe, NumberFormatPipe } from './number-pipes';
import { safeJson } from './safe-json-pipe';

describe('display pipes', () => {
  // A negative number reaches none of the sizes, so -5000 stays as it is.
  it.each([
    [null, ''],
    [999, '999'],
    [12.5, '12.5'],
    [1000, '1.0k'],
    [1250, '1.3k'],
    [999950, '1000.0k'],
    [1500000, '1.5M'],
    [2.5e9, '2.5G'],
    [-5000, '-5000'],
    ['1500', '1.5k'],
    ['1,500', '1'],
    ['n/a', 'n/a'],
  ])('appNumberFormat shows %j as %j', (value, text) => {
    expect(new NumberFormatPipe().transform(value)).toBe(text);
  });

  // From 1 on trailing zeros go, so 1.9999 becomes "2". Below 1 they stay, as in "1.00" for
  // 0.99999, unless the number is so small that its exponent has to be written out.
  it.each([
    [null, 0, ''],
    ['none', 0, ''],
    [42, 0, '42'],
    ['3.14159', 0, '3.142'],
    [-12.3456, 3, '-12.346'],
    [1.9999, 3, '2'],
    [0.5, 3, '0.500'],
    [0.99999, 3, '1.00'],
    [-0.25, 3, '-0.250'],
    [0.000123456789, 6, '0.000123457'],
    [1.5e-7, 3, '0.00000015'],
    [-1.23456789e-10, 6, '-0.000000000123457'],
    [9.99996e-8, 3, '0.0000001'],
  ])('customDecimal shows %j with %i digits as %j', (value, digits, text) => {
    expect(new CustomDecimalPipe().transform(value, digits)).toBe(text);
  });

  it('appDate shows local time, and nothing for what is no date', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const pipe = new AppDatePipe();
    // Built from local parts, the date reads the same in whatever zone the test runs; midnight
    // must be 00, not 24.
    expect(pipe.transform(new Date(2024, 2, 5, 0, 7, 9))).toMatch(/^05 Mar 2024, 00:07:09 \S+$/);
    expect([0, '', 'soon'].map((value) => pipe.transform(value))).toEqual(['', '', '']);
    // 0 and the empty text return before the warning, so only "soon" causes one.
    expect(warn).toHaveBeenCalledOnce();
    warn.mockRestore();
  });

  it('safeJson survives what JSON does not', () => {
    const cycle: Record<string, unknown> = {};
    cycle['self'] = cycle;
    // A bigint makes `JSON.stringify` throw, and for undefined it returns undefined, not a string.
    expect([cycle, { big: 1n }, undefined].map(safeJson)).toEqual([
      '{\n  "self": "[Circular]"\n}',
      '[Unserializable object]',
      '',
    ]);
  });
});
