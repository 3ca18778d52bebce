import type { OrderByColumn } from '#shared/query-model';

/** Only the positions turn: the chromosomes always ascend. */
export function orderBy(name: string, ascending: boolean): OrderByColumn[] {
  if (name !== 'chr' && name !== 'pos') return [{ name, ascending, nullsLast: true }];
  return [
    { name: 'chr', ascending: true, nullsLast: true },
    { name: 'pos', ascending, nullsLast: true },
  ];
}
