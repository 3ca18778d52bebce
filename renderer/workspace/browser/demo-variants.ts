// What the variants table shows when its host gives it nothing, as in the widget gallery.
import type { TableRow } from '../../query/columns/cell-value';
import { plainColumn, type TableColumn } from '../../query/columns/table-column';

/**
 * `as const` keeps values such as 'MONOSPACE' literal types when they are spread into a column's
 * options, instead of widening them to `string`.
 */
const allele = { textStyle: 'MONOSPACE', sortable: false, filterable: false, width: 60 } as const;
const integer = { columnType: 'INTEGER', format: 'INTEGER', textStyle: 'MONOSPACE' } as const;

/**
 * The ids have to match the keys that `demoVariantRows` fills. The rows also carry `af` and
 * `dataset`, which have no column here.
 */
export const demoVariantColumns: TableColumn[] = [
  plainColumn('chrom', { name: 'Chromosome', width: 100 }),
  plainColumn('pos', { name: 'Position', ...integer, width: 100 }),
  plainColumn('ref', { name: 'Ref', ...allele }),
  plainColumn('alt', { name: 'Alt', ...allele }),
  plainColumn('gene', { name: 'Gene', width: 90 }),
  plainColumn('consequence', { name: 'Consequence', columnType: 'ENUM', width: 170 }),
  plainColumn('cadd', {
    name: 'CADD Score',
    columnType: 'FLOAT',
    format: 'DECIMAL',
    textStyle: 'MONOSPACE',
    width: 110,
    colorRule: {
      type: 'THRESHOLD',
      lowColor: '',
      highColor: '',
      lowValue: 0,
      highValue: 35,
      colorThresholds: [
        { value: 20, colorClass: 'bg-red-500' },
        { value: 10, colorClass: 'bg-orange-400' },
        { value: 0, colorClass: 'bg-green-400' },
      ],
    },
  }),
  plainColumn('qual', { name: 'Quality', ...integer, width: 80 }),
  plainColumn('filter', {
    name: 'Filter',
    columnType: 'ENUM',
    width: 100,
    colorRule: {
      type: 'THRESHOLD',
      lowValue: 0,
      highValue: 1,
      valueColors: [
        { value: 'PASS', color: 'green' },
        { value: '*', color: 'red' },
      ],
    },
  }),
];

/**
 * Gives whole numbers from 0 to `limit - 1`, as `Math.random()` never reaches 1. So `below(351) /
 * 10` runs from 0 to 35 in tenths, the same range as the colour rule of `cadd`.
 */
const below = (limit: number) => Math.floor(Math.random() * limit);
/**
 * Each argument is equally likely, so repeating one gives it weight: three 'PASS' among five
 * choices come up about 60% of the time.
 */
const oneOf = (...choices: string[]) => choices[below(choices.length)];

/**
 * Each call draws new rows, so two tables show different data.
 */
export function demoVariantRows(): TableRow[] {
  // The index has to stay below 100 for the ids to differ: a draw of 4321 at index 7 gives
  // `rs432107`, and index 107 would run into the digits of the draw.
  return Array.from({ length: 100 }, (_, index) => ({
    // The last two digits keep the ids apart.
    _row_number: `rs${below(10_000) * 100 + index}`,
    chrom: oneOf('chr1', 'chr2', 'chrX', 'chr17'),
    pos: 1_000_000 + below(500_000),
    ref: oneOf('A', 'C', 'G', 'T'),
    alt: oneOf('A', 'C', 'G', 'T'),
    gene: oneOf('BRCA1', 'TP53', 'EGFR', 'MYC', 'CFTR', 'APOE'),
    consequence: oneOf('missense_variant', 'synonymous_variant', 'stop_gained', 'intron_variant', 'frameshift_variant'),
    qual: below(1000),
    filter: oneOf('PASS', 'PASS', 'PASS', 'LowQual', 'VQSR'),
    af: below(10_001) / 10_000,
    cadd: below(351) / 10,
    dataset: oneOf('Cohort_A', 'Cohort_B'),
  }));
}
