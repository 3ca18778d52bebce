/*
 * Narrows and orders a list of ClinVar variants, returning a new array and leaving the one passed
 * in as it was. The filter joins its conditions with AND, and a condition that is not set lets a
 * row through. The sort looks up a key function by column name, and the column type is derived
 * from that same table. A missing frequency is 0 to the filter but -1 to the sort.
 */
import type { ClinvarGeneVariant } from '#shared/gene-page';

export interface ClinvarFilter {
  /** Codes in lower case. */
  significance?: readonly string[];
  phenotype?: string;
  effects?: readonly string[];
  minAf?: number | null;
  maxAf?: number | null;
}

/**
 * Splits an annotation such as "missense & splice" into "missense" and "splice". Blank terms are
 * dropped, so a row without an annotation gives an empty list and fails any filter on effects.
 */
export function effectTerms({ annotation }: ClinvarGeneVariant): string[] {
  return (annotation ?? '').split('&').flatMap((term) => term.trim() || []);
}

/** Both bounds are included, and a row without a frequency counts as 0. */
export function filterClinvarVariants(
  rows: readonly ClinvarGeneVariant[],
  { significance = [], phenotype = '', effects = [], minAf, maxAf }: ClinvarFilter = {},
): ClinvarGeneVariant[] {
  // An empty phenotype passes every row, since any string includes the empty one.
  const wanted = phenotype.toLowerCase();
  return rows.filter((row) => {
    // A row without a code can be asked for as "unknown".
    const code = row.clinicalSignificanceGuessed?.toLowerCase() ?? 'unknown';
    const frequency = typeof row.alleleFrequency === 'number' ? row.alleleFrequency : 0;
    return (
      (significance.length === 0 || significance.includes(code)) &&
      (row.clinicalDiseaseName ?? '').toLowerCase().includes(wanted) &&
      (effects.length === 0 || effectTerms(row).some((term) => effects.includes(term))) &&
      frequency >= (minAf ?? -Infinity) &&
      frequency <= (maxAf ?? Infinity)
    );
  });
}

/**
 * A key must be of one type for a whole column, because numbers are subtracted and strings are
 * collated.
 */
const SORT_KEYS = {
  position: (row) => row.pos ?? 0,
  significance: (row) => row.clinicalSignificance ?? '',
  phenotype: (row) => row.clinicalDiseaseName ?? '',
  effect: (row) => row.annotation ?? '',
  af: (row) => row.alleleFrequency ?? -1,
} satisfies Record<string, (row: ClinvarGeneVariant) => string | number>;

export type ClinvarSortColumn = keyof typeof SORT_KEYS;

/** Ties keep their order in both directions. */
export function sortClinvarVariants(
  rows: readonly ClinvarGeneVariant[],
  column: ClinvarSortColumn | undefined,
  ascending = true,
): ClinvarGeneVariant[] {
  if (!column) return [...rows];
  const keyOf = SORT_KEYS[column];
  const collator = new Intl.Collator();
  return rows.toSorted((first, second) => {
    const [a, b] = [keyOf(first), keyOf(second)];
    // Subtraction is enough for numbers, as the keys stand in for missing values.
    const order = typeof a === 'number' && typeof b === 'number' ? a - b : collator.compare(`${a}`, `${b}`);
    // The sort is stable, so negating the order keeps ties in place, where reversing the sorted
    // array would turn them round.
    return ascending ? order : -order;
  });
}
