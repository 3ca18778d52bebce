import type { FilterPreset } from '#shared/filter-preset';
import { allOf, type OrderByColumn, type StructuredQuery } from '#shared/query-model';
import { isGroup } from '../../query/query-nodes';

export const startQuery: StructuredQuery = { conditions: allOf(), orderByColumns: orderBy('chr', true) };

/** Only the positions turn: the chromosomes always ascend. */
export function orderBy(name: string, ascending: boolean): OrderByColumn[] {
  if (name !== 'chr' && name !== 'pos') return [{ name, ascending, nullsLast: true }];
  return [
    { name: 'chr', ascending: true, nullsLast: true },
    { name: 'pos', ascending, nullsLast: true },
  ];
}

/** Nested groups are not looked into. */
export function fitsColumns({ conditions }: FilterPreset, columns: readonly { name: string }[]): boolean {
  if (!conditions || !isGroup(conditions)) return false;
  return conditions.en.every((member) =>
    columns.some(({ name }) => !('column' in member) || name.toLowerCase() === member.column.toLowerCase()),
  );
}
