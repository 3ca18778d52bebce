/*
 * Checks which rows each written condition finds, and that an unknown column is refused. The
 * conditions are parsed from text as a user would type them, then matched against five small rows.
 */
import { expect, it } from 'vitest';
import { where } from '../../query/query.fixture';
import { describeColumns } from '../../table/in-memory/row-query';
import { RegionFilter } from './region-filter';

/**
 * The position serves as the name of a row in the expectations below. Some annotations are left
 * out on purpose, as a gap matters to the negative operators and to IS NULL.
 */
const rows = [
  { pos: 1, chr: '17', gene: 'NF1', consequence: 'frameshift_variant' },
  { pos: 2, chr: '17', gene: 'NF1', consequence: 'missense_variant, splice_region_variant', clinvar_id: '7' },
  { pos: 3, chr: '17', gene: 'GJB2', consequence: 'stop_gained', clinvar_classification: 'Pathogenic' },
  { pos: 4, chr: '17', gene: 'C9orf72', clinvar_classification: 'Pathogenic/Likely pathogenic', rs: 'rs5' },
  { pos: 5, chr: '17', clinvar_classification: 'Likely benign' },
];
const filter = new RegionFilter(rows, describeColumns(rows));

// Row 4 shows the difference between the operators: it equals Likely pathogenic, as that is one of
// its items, yet is not excluded by it, because the graver Pathogenic stands for the row. No row
// has clinvar_disease, and still it can be asked for.
it.each([
  ['clinvar_classification CONTAINS pathogenic', '3 4'],
  ['clinvar_classification = pathogenic', '3 4'],
  ['clinvar_classification = Likely_pathogenic', '4'],
  ["clinvar_classification = 'Pathogenic/Likely pathogenic'", '4'],
  // A variant that ClinVar doesn't know is not benign.
  ['clinvar_classification NOT CONTAINS enign', '1 2 3 4'],
  ['clinvar_classification <> pathogenic', '1 2 5'],
  ["clinvar_classification <> 'Likely pathogenic'", '1 2 3 4 5'],
  ['consequence <> splice_region_variant', '1 2 3 4 5'],
  ["clinvar_classification NOT IN ('Benign', 'Likely benign')", '1 2 3 4'],
  ['clinvar_classification IS NULL', '1 2'],
  ['clinvar_disease IS NULL', '1 2 3 4 5'],
  ['gene = nf1', '1 2'],
  ["GENE IN ('gjb2', 'C9ORF72')", '3 4'],
  ['consequence = missense', '2'],
  ['chr = 17 AND pos > 3', '4 5'],
  ["chr = 'chr17' AND (clinvar_id = 7 OR rs = RS5)", '2 4'],
])('%s finds the rows %s', (text, found) => {
  const conditions = where(text);
  expect(filter.refusal(conditions)).toBeUndefined();
  expect(filter.matching(conditions).map(({ pos }) => pos)).toEqual(found.split(' ').map(Number));
});

// The unknown column sits inside a group within a group, so the search has to descend.
it('refuses a column that there is not, at any depth', () => {
  expect(filter.refusal(where('pos = 1 AND (gene = NF1 OR AF_gnomad4 < 0.01)'))).toBe(
    'This table has no column "AF_gnomad4".',
  );
});
