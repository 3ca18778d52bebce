import type { OrderByColumn, StructuredQuery } from '#shared/query-model';
import { difference, type LooseRow, matchesRow } from './row-matching';

export interface QueryResult {
  /** The rows that match, before paging. */
  count: number;
  data: LooseRow[];
}

export interface ColumnDescription {
  name: string;
  type: string;
}

/** A page size of 0 or none means no limit. Rows that no sort key separates keep their order. */
export function queryRows(rows: readonly LooseRow[], query: StructuredQuery, pageSize?: number | null): QueryResult {
  const matching = rows.filter((row) => matchesRow(query.conditions, row));
  const keys = query.orderByColumns ?? [];
  matching.sort((a, b) => keys.reduce((order, key) => order || compareBy(key, a, b), 0));
  const offset = query.offset ?? 0;
  return { count: matching.length, data: matching.slice(offset, pageSize ? offset + pageSize : undefined) };
}

/** Numbers come before everything else, which sorts as text; missing values are last in either direction. */
function compareBy({ name, ascending }: OrderByColumn, first: LooseRow, second: LooseRow): number {
  const [a, b] = [first[name], second[name]];
  if (a == null || b == null) return Number(a == null) - Number(b == null);
  const kinds = Number(typeof b === 'number') - Number(typeof a === 'number');
  return (kinds || difference(sortable(a), sortable(b))) * (ascending === false ? -1 : 1);
}

function sortable(value: unknown): unknown {
  return typeof value === 'number' || typeof value === 'string' ? value : JSON.stringify(value);
}

/** The keys whose values, where there are any, are all of one type. */
export function describeColumns(rows: readonly LooseRow[]): ColumnDescription[] {
  const types = new Map<string, string | null>();
  for (const row of rows) {
    for (const [name, value] of Object.entries(row)) {
      if (value == null) continue;
      const type = Array.isArray(value) ? `Array<${typeof value[0]}>` : typeof value;
      types.set(name, !types.has(name) || types.get(name) === type ? type : null);
    }
  }
  return [...types].flatMap(([name, type]) => (type ? [{ name, type }] : []));
}
