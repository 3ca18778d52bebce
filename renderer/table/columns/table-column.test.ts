/*
 * Covers how a column is built from its entry and a shared template, and which colour a rule then
 * gives a cell's value.
 */
import { describe, expect, it } from 'vitest';
import type { CellValue, ColorRule } from '#shared/table-database';
import { buildTableColumns, plainColumn, templateKeysOf } from '../../query/columns/table-column';
import { getValueColorClass } from './value-color';

describe('buildTableColumns', () => {
  // A width is taken over whole, not merged: with the unit CH from the entry, the template's 70 is
  // dropped and 120 results. Entry b names no template and gets TEXT, while c names one that is
  // not in the list and gets the defaults.
  it('lets an entry override its template field by field', () => {
    const entries = [
      { name: 'a', label: '', template: 'AF', sortable: false, width: { unit: 'CH' as const } },
      { name: 'b' },
      { name: 'c', template: 'UNKNOWN' },
    ];
    const [a, b, c] = buildTableColumns(entries, [
      { key: 'AF', description: 'Frequency', type: 'FREQUENCY', sortable: true, width: { value: 70, unit: 'PX' } },
      { key: 'TEXT', textStyle: 'MONOSPACE' },
    ]);
    expect(templateKeysOf(entries)).toEqual(['AF', 'TEXT', 'UNKNOWN']);
    expect(a).toMatchObject({
      name: 'Frequency',
      columnType: 'FREQUENCY',
      sortable: false,
      width: 120,
      widthUnit: 'CH',
    });
    expect(b).toMatchObject({ name: 'b', textStyle: 'MONOSPACE' });
    expect(c).toMatchObject({
      columnType: 'STRING',
      format: 'TEXT',
      sortable: true,
      filterable: true,
      widthUnit: 'PX',
    });
  });
});

describe('getValueColorClass', () => {
  const byValue: ColorRule = {
    valueColors: [
      { value: '*', color: 'any' },
      { value: 'PASS', color: 'pass' },
      { value: 1, color: 'one' },
      { value: '', color: 'blank' },
    ],
  };
  // The thresholds are out of order on purpose. For 25, taking them as listed would stop at 0, but
  // the highest one reached is 20.
  const byThreshold: ColorRule = {
    type: 'THRESHOLD',
    valueColors: [{ value: 12, color: 'twelve' }],
    colorThresholds: [0, 20, 10].map((value) => ({ value, colorClass: `from ${value}` })),
  };

  // An exact match comes before the thresholds, so 12 is "twelve" and not "from 10". Null and
  // undefined equal no listed value and fall to the "*" entry, if there is one.
  it.each<[ColorRule, CellValue | undefined, string]>([
    [byValue, 'PASS', 'pass'],
    [byValue, '1', 'one'],
    [byValue, null, 'any'],
    [byValue, undefined, 'any'],
    [byThreshold, 25, 'from 20'],
    [byThreshold, ' 10 ', 'from 10'],
    [byThreshold, 12, 'twelve'],
    [byThreshold, -1, ''],
    [byThreshold, '', ''],
    [byThreshold, [], ''],
    [byThreshold, null, ''],
    [{ ...byThreshold, type: 'GRADIENT' }, 25, ''],
  ])('case %#', (colorRule, value, color) => {
    expect(getValueColorClass(value, plainColumn('a', { colorRule }))).toBe(color);
  });
});
