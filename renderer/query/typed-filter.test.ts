/*
 * Reads typed filter texts against a small table and writes the result back as text, which shows
 * the column key that a heading became. A second group expects an error that names the heading to
 * put in quotes.
 */
import { expect, it } from 'vitest';
import { buildTableColumns } from './columns/table-column';
import { writeFilterText } from './filter-text';
import { parseTypedFilter } from './typed-filter';

const columns = buildTableColumns(
  [
    { name: 'pos', label: 'Position' },
    { name: 'info_AF', label: 'AF' },
    { name: 'fmt_GT', label: 'GT Child', call: { sample: 'Child' }, template: 'GENOTYPE' },
    { name: 'fmt_DP', label: 'DP Child', call: { sample: 'Child' } },
    { name: 'csq_SYMBOL', label: 'SYMBOL', role: 'GENE_SYMBOL' },
    { name: 'csq_CLIN_SIG', label: 'CLIN SIG' },
    { name: 'csq_gnomADe_AF', label: 'gnomADe AF', meaning: 'gnomad_exomes_af' },
  ],
  [],
);

// `gene` and the unknown `x` stay as typed, while "child" and "Child DP" both find a column of the
// sample Child. An unfinished `pos =` holds no condition yet and gives an empty text.
it.each([
  ['"gnomADe AF" < 0.01', '("csq_gnomADe_AF" < 0.01)'],
  ['clin_sig = pathogenic', `("csq_CLIN_SIG" = 'pathogenic')`],
  [`gene = A OR ("gt child" = '0/1' AND x = 1)`, `("gene" = 'A' OR (("fmt_GT" = '0/1') AND ("x" = 1)))`],
  [`child = '0/1' AND "Child DP" > 9`, `("fmt_GT" = '0/1' AND "fmt_DP" > 9)`],
  // Only the backend can say why it is refused.
  ['AF < 0.01', '("AF" < 0.01)'],
  ['ORDER BY "Position" DESC', 'ORDER BY "pos" DESC NULLS FIRST'],
  ['pos =', ''],
])('reads %s as %s', (text, expected) => {
  expect(writeFilterText(parseTypedFilter(text, columns), true)).toBe(expected);
});

// The `$` in the last pattern proves that no advice is added where no heading was meant.
it.each([
  ['gnomADe AF < 0.01', /character 9 .* Write "gnomADe AF" in double quotes\.$/],
  [`pos = 1 AND gt child = '0/1'`, /Write "GT Child" in double quotes\.$/],
  ['Child DP > 9', /Write "Child DP" in double quotes\.$/],
  ['pos != 1', /after “pos ”\.$/],
])('points out the heading in %s', (text, message) => {
  expect(() => parseTypedFilter(text, columns)).toThrow(message);
});
