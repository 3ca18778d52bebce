/*
 * Follows a typed condition from column to operator to value. The text of a chosen entry goes back
 * into the parser for the next stage, and the finished text into `where`, whose result must equal
 * the condition meant.
 */
import { expect, it } from 'vitest';
import { BackendColumnType } from '#shared/enumerations';
import { allOf } from '#shared/query-model';
import { buildTableColumn, isNumericColumnType, plainColumn } from '../columns/table-column';
import { operatorsByColumnType, takesList } from '../operators';
import { where } from '../query.fixture';
import { columnEntries, operatorEntries, parseFilterInput, valueEntries, withNamedColumnFirst } from './staged-entries';

// IN needs no space after it, so "INFO" reads as IN and "FO". A bare key of one letter takes no
// word operators, so "x LIKE" stays at the operator stage.
it.each([
  [' ge', { stage: 'column', columnPrefix: 'ge' }],
  ['nothing > 1', { stage: 'column' }],
  ['gene  no', { stage: 'operator', column: { key: 'GENE' }, operatorPrefix: 'no' }],
  ['gene != 0.01', { stage: 'value', operator: 'NOT_EQUAL', valuePrefix: '0.01' }],
  ['GENE INFO', { stage: 'value', operator: 'IN', valuePrefix: 'FO' }],
  ["GENE not   in ('BR", { stage: 'value', operator: 'NOT_IN', valuePrefix: 'BR' }],
  ['x LIKE', { stage: 'operator' }],
])('finds the stage of "%s"', (text, expected) => {
  expect(parseFilterInput(text, [plainColumn('GENE'), plainColumn('x')])).toMatchObject(expected);
});

it('offers the calls of the first sample by its name, which their keys lack', () => {
  const columns = [plainColumn('fmt_GT', { name: 'GT Child' }), plainColumn('fmt_GT_Mother', { name: 'GT Mother' })];
  expect(columnEntries('child', columns).map(({ label }) => label)).toEqual(['fmt_GT']);
});

it('offers a population\'s frequency for "AF", before that among the people of the file', () => {
  const columns = [
    plainColumn('info_AF', { name: 'AF' }),
    buildTableColumn({ name: 'csq_gnomADe_AF', meaning: 'gnomad_exomes_af' }),
  ];
  // columnEntries sorts by name and knows no meanings, so only the second call can put a column
  // first for what it means.
  const entries = withNamedColumnFirst(columnEntries('AF', columns), 'AF', columns);
  expect(entries.map(({ label }) => label)).toEqual(['csq_gnomADe_AF', 'info_AF']);
});

it.each(Object.values(BackendColumnType))(
  'leads to the named condition with every operator of a %s column',
  (columnType) => {
    // In a text column "7" must stay text, and the quote and the comma must not end or split the
    // value.
    const values = isNumericColumnType(columnType) ? [-5, 1e-7] : ['7', "O'Brien", 'Breast cancer, familial', 'ANY'];
    // The parser takes neither "INFO/AF" nor "1001" as a bare name, so these two work only if the
    // entry quotes them.
    for (const key of ['AF', 'INFO/AF', '1001']) {
      const column = plainColumn(key, { columnType });
      const [chosen] = columnEntries(key, [column]);
      expect(parseFilterInput(chosen?.insertText ?? '', [column]).stage).toBe('operator');

      const entries = operatorEntries('', column);
      operatorsByColumnType[columnType].forEach((operator, index) => {
        // An empty prefix filters out no operator, so both lists run in the same order and share
        // the index.
        const { insertText = '', isComplete } = entries[index] ?? {};
        // A complete entry takes no value, so its text is already the whole condition. The return
        // leaves this operator only.
        if (isComplete) return expect(where(insertText)).toEqual(allOf([{ column: key, operator }]));
        const input = parseFilterInput(insertText, [column]);
        for (const value of values) {
          const [entry] = input.stage === 'value' ? valueEntries([String(value)], input) : [];
          expect(where(entry?.insertText ?? '')).toEqual(
            allOf([{ column: key, operator, value: takesList(operator) ? [value] : value }]),
          );
        }
      });
    }
  },
);
