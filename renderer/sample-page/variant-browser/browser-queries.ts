/*
 * Supplies the query a file is opened with, which has no conditions and sorts by chr, and decides
 * whether a saved filter can be used on a file's columns.
 */
import type { FilterPreset } from '#shared/filter-preset';
import { allOf, type StructuredQuery } from '#shared/query-model';
import { orderBy } from '../../query/order-by';
import { isGroup } from '../../query/query-nodes';

export const startQuery: StructuredQuery = { conditions: allOf(), orderByColumns: orderBy('chr', true) };

/** Nested groups are not looked into. */
export function fitsColumns({ conditions }: FilterPreset, columns: readonly { name: string }[]): boolean {
  // Names are compared without regard to case. A member that names no column of its own, such as a
  // nested group, passes as soon as there is a column at all.
  if (!conditions || !isGroup(conditions)) return false;
  return conditions.en.every((member) =>
    columns.some(({ name }) => !('column' in member) || name.toLowerCase() === member.column.toLowerCase()),
  );
}
