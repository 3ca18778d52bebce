/*
 * Checks which rows a search finds and how they are sorted, written as the numbers of the row ids.
 * Chromosomes sort as text, positions as numbers, and "45,0" finds nothing because positions are
 * searched without separators.
 */
import { expect, it } from 'vitest';
import { cohortRows, type CohortSort } from './cohort-table';

it.each<[string, CohortSort['col'], CohortSort['dir'], string]>([
  ['', 'pos', 'asc', '11 1 2 3 4 5 10 7 6 8 9'],
  ['', 'chrom', 'asc', '1 2 3 7 8 9 4 5 6 10 11'],
  ['', 'chrom', 'desc', '11 10 6 4 5 9 8 7 1 2 3'],
  ['', 'qual', 'desc', '1 2 4 5 6 7 8 10 11 3 9'],
  ['STOP', 'pos', 'asc', '4 8'],
  ['x', 'pos', 'asc', '10'],
  ['y', 'pos', 'asc', '11 2'],
  ['45', 'pos', 'asc', '1 4 5'],
  ['45,0', 'pos', 'asc', ''],
])('"%s" by %s %s', (text, col, dir, expected) => {
  const rows = cohortRows(text, { col, dir });
  expect(rows.map(({ id }) => id.slice(2)).join(' ')).toBe(expected);
});
