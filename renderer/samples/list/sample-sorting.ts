/*
 * Sorts the loaded rows by one column, in the browser and without asking the service. Clicks on a
 * header pass through toggleSort to give the next sorting, and sortedRows applies it with the
 * value that the column has in each row.
 */
import type { AnalysisListItem } from '#shared/sample';
import type { ColumnKey } from './column-layout';

export interface Sorting {
  key: ColumnKey;
  direction: 'ascending' | 'descending';
}

/**
 * The table shows this same text, so the column is sorted by what is seen.
 */
export const organizationNames = ({ organizations = [] }: AnalysisListItem) =>
  organizations.map(({ name }) => name).join(', ');

/**
 * The Record type demands an entry for each ColumnKey, so a new column does not compile until it
 * has a value here.
 */
const VALUES: Record<ColumnKey, (row: AnalysisListItem) => string | number | undefined> = {
  sample: (row) => row.name,
  status: (row) => row.status,
  project: (row) => row.project,
  sequencingId: (row) => row.sequencingId,
  organizations: organizationNames,
  reads: (row) => row.statistics?.reads,
  coverage: (row) => row.statistics?.meanCov,
  assignment: (row) => row.assignment?.name,
};

/** "S9" comes before "S10". */
const collator = new Intl.Collator('en', { numeric: true });

/**
 * Clicks on one column go from ascending to descending to unsorted; another column starts at
 * ascending.
 */
export function toggleSort(sorting: Sorting | undefined, key: ColumnKey): Sorting | undefined {
  if (sorting?.key !== key) return { key, direction: 'ascending' };
  return sorting.direction === 'ascending' ? { key, direction: 'descending' } : undefined;
}

/** Empty cells come last in both directions. */
export function sortedRows(rows: readonly AnalysisListItem[], sorting?: Sorting): readonly AnalysisListItem[] {
  // The loaded order comes back when sorting is removed, since toSorted copies and leaves the
  // array as it was.
  if (!sorting) return rows;
  const sign = sorting.direction === 'ascending' ? 1 : -1;
  return rows.toSorted((one, other) => {
    const [a, b] = [one, other].map(VALUES[sorting.key]);
    if (!a || !b) return Number(!a) - Number(!b);
    return sign * (typeof a === 'number' && typeof b === 'number' ? a - b : collator.compare(`${a}`, `${b}`));
  });
}
