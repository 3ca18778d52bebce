/*
 * Runs the menu's filters through the in-memory matcher, to check that what a filter promises is
 * what it finds.
 */
import { expect, it } from 'vitest';
import { buildTableColumns } from '../../query/columns/table-column';
import { matchesRow } from '../in-memory/row-matching';
import { cellFilters } from './cell-filters';

// 0 and null are falsy, so a filter built on a mere truthiness check would fail here.
it.each(['A', 0, null])(
  '"Equals" finds the clicked row and "Not equals" all others, also of a cell with %j',
  (value) => {
    const [column] = buildTableColumns([{ name: 'a' }], []);
    const rows = [{ a: value }, { a: 'other' }];
    const found =
      column && cellFilters(column, value).map(({ condition }) => rows.filter((row) => matchesRow(condition, row)));
    // Relies on "Equals" and "Not equals" being the first two filters.
    expect(found?.slice(0, 2)).toEqual([[rows[0]], [rows[1]]]);
    // In a table's query nothing equals a missing value.
    expect(column && cellFilters(column, null)[0]?.condition.operator).toBe('EMPTY');
  },
);
