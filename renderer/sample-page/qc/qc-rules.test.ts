/*
 * Pins down how rule values are shown, searched and exported, with one small set of reports shared
 * by the filter and export cases.
 */
import { expect, it } from 'vitest';
import type { QcReport } from '#shared/qc-report';
import { exportRows, filterReports, formatValue } from './qc-rules';

// Numbers and plain decimal texts are shortened to three decimals; exponents, hexadecimal and
// texts of more than 15 digits come through as text.
it.each([
  [0, '0'],
  [0.5, '0.500'],
  [35.81234, '35.812'],
  [' 7.250 ', '7.25'],
  ['35.8x', '35.8x'],
  ['1e5', '1e5'],
  ['0x10', '0x10'],
  ['12345678901234567', '12345678901234567'],
  [' ', ''],
  [undefined, ''],
])('shows the value %j as %j', (value, shown) => {
  expect(formatValue(value)).toBe(shown);
});

const reports: QcReport[] = [
  { reportTypeId: 'bare', title: 'Bare' },
  {
    reportTypeId: 'reads',
    title: 'Reads',
    rules: [
      { ruleTypeId: 'a', name: 'mean_Coverage', value: 0.5, passed: false, severity: 'INFO', message: 'low' },
      { ruleTypeId: 'b', value: 0, passed: false, severity: 'ERROR', details: { lanes: [1] } },
    ],
  },
];

// A blank filter hands back the reports as they are, even the one without rules, hence the
// undefined. "0" is found in both 0.5 and 0, but "0.500" in neither, since the raw value is
// searched and not the shown one.
it.each([
  [' ', [undefined, ['a', 'b']]],
  [' COV ', [['a']]],
  ['0.5', [['a']]],
  ['0', [['a', 'b']]],
  ['0.500', []],
  ['low', []],
])('filters by name and raw value: %j', (text, kept) => {
  expect(filterReports(reports, text).map(({ rules }) => rules?.map(({ ruleTypeId }) => ruleTypeId))).toEqual(kept);
});

it('exports raw values and the derived status', () => {
  expect(exportRows(reports).map(Object.values)).toEqual([
    ['Reads', '', 'mean_Coverage', 'WARNING', 0.5, 'low', '', ''],
    ['Reads', '', '', 'ERROR', 0, '', '', '{"lanes":[1]}'],
  ]);
});
