/**
 * Supplies the rows, columns and colours of a demonstration table of variants. A search text and a
 * sort order go in, and a new array of matching rows comes out; the fixed rows themselves are
 * never reordered. Column keys are the variant's own field names, so the key of a column serves
 * directly to read the value to sort by.
 */
interface CohortVariant {
  id: string;
  chrom: string;
  pos: number;
  ref: string;
  alt: string;
  qual: number;
  filter: string;
  gene: string;
  consequence: string;
  annotation: string;
}

export interface CohortColumn {
  key: Exclude<keyof CohortVariant, 'id'>;
  label: string;
  width: number;
  /**
   * Says whether a column is meant to offer sorting. The sorting itself does not check it and
   * would order by any key.
   */
  sortable: boolean;
}

export interface CohortSort {
  col: CohortColumn['key'];
  dir: 'asc' | 'desc';
}

export const COHORT_COLUMNS: readonly CohortColumn[] = [
  { key: 'chrom', label: 'Chr', width: 60, sortable: true },
  { key: 'pos', label: 'Position', width: 100, sortable: true },
  { key: 'ref', label: 'Ref', width: 50, sortable: false },
  { key: 'alt', label: 'Alt', width: 50, sortable: false },
  { key: 'gene', label: 'Gene', width: 100, sortable: true },
  { key: 'consequence', label: 'Consequence', width: 150, sortable: true },
  { key: 'qual', label: 'Qual', width: 60, sortable: true },
  { key: 'filter', label: 'Filter', width: 80, sortable: true },
  { key: 'annotation', label: 'Info', width: 250, sortable: false },
];

/**
 * The constant assertion keeps each row a tuple, so that a position is typed as a number and a
 * gene as a string when the row is taken apart. Ids follow the order here, from rs1 to rs11.
 */
const VARIANTS: readonly CohortVariant[] = (
  [
    ['1', 12045, 'A', 'C', 99, 'PASS', 'NOC2L', 'missense_variant', 'ClinVar: Benign'],
    ['1', 12890, 'G', 'T', 99, 'PASS', 'PERM1', 'synonymous_variant', 'gnomAD: 0.05'],
    ['1', 13550, 'T', 'A', 45, 'LowQual', 'HES4', 'intron_variant', 'QD=2.1'],
    ['2', 45000, 'C', 'G', 99, 'PASS', 'MISH2', 'stop_gained', 'Pathogenic; LoF'],
    ['2', 45020, 'A', 'AT', 99, 'PASS', 'MISH2', 'frameshift_variant', 'Pathogenic'],
    ['7', 1171201, 'G', 'A', 99, 'PASS', 'CFTR', 'missense_variant', 'F508del related'],
    ['11', 524823, 'T', 'C', 99, 'PASS', 'HBB', 'missense_variant', 'Sickle Cell'],
    ['13', 32890232, 'G', 'A', 99, 'PASS', 'BRCA2', 'stop_gained', 'High Risk'],
    ['17', 41197694, 'C', 'T', 20, 'QD', 'BRCA1', 'missense_variant', 'VUS'],
    ['X', 239023, 'A', 'G', 99, 'PASS', 'DMD', 'frameshift_variant', 'Duchenne'],
    ['Y', 5023, 'T', 'A', 99, 'PASS', 'SRY', 'missense_variant', 'Male determination'],
  ] as const
).map(([chrom, pos, ref, alt, qual, filter, gene, consequence, annotation], index) => ({
  id: `rs${index + 1}`,
  chrom,
  pos,
  ref,
  alt,
  qual,
  filter,
  gene,
  consequence,
  annotation,
}));

/** The demonstration's rows that hold the text, in the order asked for. Equal ones keep their order, also descending. */
export function cohortRows(filterQuery: string, { col, dir }: CohortSort): CohortVariant[] {
  const text = filterQuery.toLowerCase();
  // Quality, filter and annotation are not searched: "45" finds the positions 12045, 45000 and
  // 45020, but not the row with quality 45. An empty text is part of every value and so keeps all
  // rows.
  const found = VARIANTS.filter(({ gene, chrom, consequence, pos, ref, alt }) =>
    [gene, chrom, consequence, String(pos), ref, alt].some((value) => value.toLowerCase().includes(text)),
  );
  // Descending swaps the two values instead of reversing the result. Sorting is stable, so rows of
  // equal quality stay in their original order both ways.
  return found.toSorted((a, b) => (dir === 'asc' ? compare(a[col], b[col]) : compare(b[col], a[col])));
}

function compare(a: string | number, b: string | number): number {
  // Chromosomes are strings and compare as text, which puts 11, 13 and 17 before 2. Positions and
  // qualities are subtracted, so 5023 comes before 12045.
  return typeof a === 'number' && typeof b === 'number' ? a - b : String(a).localeCompare(String(b));
}

/**
 * The first match decides. Other consequences, such as frameshift_variant or intron_variant, get
 * an empty class and keep the colour of the text around them.
 */
export function consequenceColor(consequence: string): string {
  if (consequence.includes('stop')) return 'text-error';
  if (consequence.includes('missense')) return 'text-likely-pathogenic';
  return consequence.includes('synonymous') ? 'text-success' : '';
}
