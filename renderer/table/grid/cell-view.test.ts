/*
 * Checks what a cell of the grid shows for a given value and column. The first group goes through
 * cellsOf, which adds the entries a cell leaves out; the second calls cellView directly for
 * numbers, ClinVar words, flags and badges. Columns are built by the same helpers that the program
 * has, so their defaults take part in the results.
 */
import { describe, expect, it } from 'vitest';
import type { ColumnNumberFormat } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import { buildTableColumn, plainColumn } from '../../query/columns/table-column';
import { cellsOf, cellView } from './cell-view';

describe('cellsOf', () => {
  it.each<[CellValue, CellValue, string | undefined]>([
    ['JAK2', ['JAK2'], undefined],
    ['JAK2', ['JAK2', 'INSL6', 'INSL4'], '+2 Also: INSL6, INSL4'],
    [['stop_gained', 'splice_region'], ['stop_gained', 'splice_region', 'intron'], '+1 Also: intron'],
    [null, ['JAK2'], '+1 Also: JAK2'],
    [null, null, undefined],
  ])('says what a cell showing %j leaves out of %j', (shown, all, expected) => {
    // Without the role, or without allEntriesKey, cellsOf would leave `more` undefined for each
    // case. The consequence terms run under the gene role too, since both roles are handled alike.
    const column = buildTableColumn({ name: 'shown', role: 'GENE_SYMBOL', allEntriesKey: 'all' });
    // With JAK2 shown out of JAK2, INSL6 and INSL4, two entries are left over: the label is "+2"
    // and the tooltip "Also: INSL6, INSL4".
    const more = cellsOf({ _row_number: 1, shown, all }, [column])[0]?.more;
    expect(more && `${more.label} ${more.tooltip}`).toBe(expected);
  });
});

describe('cellView', () => {
  it.each<[ColumnNumberFormat, CellValue | undefined, string]>([
    ['INTEGER', 1234567.8, '1,234,568'],
    ['INTEGER', -0.4, '0'],
    ['INTEGER', -2.5, '-3'],
    ['DECIMAL', 0, '0.0'],
    ['DECIMAL', 0.5, '0.5'],
    ['DECIMAL', '12.3', '12.30'],
    ['DECIMAL', 0.012345, '0.0123'],
    ['DECIMAL', 1234.56789, '1,234.5679'],
    ['DECIMAL', 1e-200, '1.00e-200'],
    ['DECIMAL_0_1', 1, '1.0000'],
    ['DECIMAL_0_1', 1.234e-7, '0.000000123'],
    ['DECIMAL_0_1_HIGH_PRECISION', 1.5, '1.500000'],
    ['SCIENTIFIC', 0, '0.00e+0'],
    ['SCIENTIFIC', 0.000123, '1.23e-4'],
    ['PERCENTAGE', 0, '0.0%'],
    ['PERCENTAGE', 0.1234, '12.34%'],
    ['TEXT', 0, '0'],
    ['TEXT', 1234.56789, '1,234.568'],
    ['DECIMAL', 'n/a', 'n/a'],
    ['DECIMAL', [0.5, 0.25], '0.5,0.25'],
    // A missing frequency must never read as zero.
    ['DECIMAL', [], ''],
    ['DECIMAL', ' ', ' '],
    ['DECIMAL', null, ''],
    ['DECIMAL', undefined, ''],
  ])('%s shows %j as "%s"', (format, value, text) => {
    // The column type stays FLOAT even for the TEXT format, so only the format and the value
    // differ between cases.
    expect(cellView(value, plainColumn('a', { columnType: 'FLOAT', format })).text).toBe(text);
  });

  it.each([
    // A narrow cell must not cut off the doubt.
    ["perhaps another allele's, Pathogenic", "perhaps another allele's, Pathogenic"],
    ['not_provided&likely_pathogenic&pathogenic&risk_factor', 'pathogenic&likely_pathogenic&risk_factor&not_provided'],
    ['Benign/Likely_benign,_Pathogenic/Likely_pathogenic', 'Pathogenic/Likely_pathogenic,_Benign/Likely_benign'],
    [
      'other|Uncertain_significance|Likely_pathogenic,_low_penetrance',
      'Likely_pathogenic,_low_penetrance|Uncertain_significance|other',
    ],
  ])("begins ClinVar's %s with the gravest word, and keeps the file's text", (value, text) => {
    // The column is recognised by its meaning alone; it has no role here.
    const column = buildTableColumn({ name: 'a', meaning: 'clinvar_significance' });
    // Only the text is reordered. The tooltip must still equal the value as it came in.
    expect(cellView(value, column)).toMatchObject({ text, tooltip: value });
  });

  // Just the texts "true" and "false" count as known. Both "yes" and null end as a dash.
  it('tells true, false and unknown flags apart', () => {
    const flag = plainColumn('a', { columnType: 'BOOLEAN' });
    expect([true, 'true', false, 'false', 'yes', null].map((value) => cellView(value, flag).text).join('')).toBe(
      '✓✓✗✗——',
    );
  });

  it('makes a badge of a value only where the column has value colours', () => {
    const plain = plainColumn('a', { columnType: 'ENUM' });
    // One entry in valueColors is enough for a badge, but null has no text and so stays plain.
    const coloured = { ...plain, colorRule: { valueColors: [{ value: '*', color: 'red' }] } };
    expect([cellView('x', plain).look, cellView('x', coloured).look, cellView(null, coloured).look]).toEqual([
      'text',
      'badge',
      'text',
    ]);
  });
});
