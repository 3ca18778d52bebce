import type { ColumnConfigEntry } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';

export const ROW_NUMBER = '_row_number';

const ROW_NUMBER_COLUMN: ColumnConfigEntry = { name: ROW_NUMBER, type: 'INTEGER' };

export type ValueKind = 'number' | 'boolean' | 'text';

/** Of the cell, or of its items when it is a list. The entry's own `type` decides, never its template. */
export function valueKind({ type }: ColumnConfigEntry): ValueKind {
  if (type === 'INTEGER' || type === 'FLOAT' || type === 'FREQUENCY') return 'number';
  return type === 'BOOLEAN' ? 'boolean' : 'text';
}

export function sqlType(column: ColumnConfigEntry): string {
  const types = { number: column.type === 'INTEGER' ? 'BIGINT' : 'DOUBLE', boolean: 'BOOLEAN', text: 'VARCHAR' };
  return types[valueKind(column)] + (column.multiValued ? '[]' : '');
}

/** Exactly, then ignoring case: a preset on "GENE" is offered for a column "gene". */
export function findColumn(columns: readonly ColumnConfigEntry[], key: string): ColumnConfigEntry {
  const column =
    columns.find(({ name }) => name === key) ??
    [...columns, ROW_NUMBER_COLUMN].find(({ name }) => name.toLowerCase() === key.toLowerCase());
  if (!column) throw new HttpError(400, `This table has no column "${key}".${keyHint(columns, key.toLowerCase())}`);
  return column;
}

/** People type what they see, a heading, or the "gene" of the filter bar's example. */
function keyHint(columns: readonly ColumnConfigEntry[], typed: string): string {
  const meant =
    columns.find(({ role }) => typed === 'gene' && role === 'GENE_SYMBOL') ??
    columns.find(({ label }) => label?.toLowerCase() === typed);
  return meant ? ` Did you mean ${meant.name}?` : '';
}

/** Makes keys that the filter language can read, and keys and labels that differ in more than case. */
export function withUniqueNames<Column extends ColumnConfigEntry>(
  columns: readonly Column[],
  taken: readonly ColumnConfigEntry[] = [],
): Column[] {
  const keys = new Set([ROW_NUMBER, ...taken.map(({ name }) => name.toLowerCase())]);
  const labels = new Set(taken.map(({ name, label = name }) => label.toLowerCase()));
  return columns.map((column) => {
    const key = column.name.replace(/\W/g, '_').replace(/^(?=\d|$)/, '_');
    const label = column.label || column.name || key;
    return {
      ...column,
      name: claim(keys, (count) => (count === 1 ? key : `${key}_${count}`)),
      label: claim(labels, (count) => (count === 1 ? label : `${label} (${count})`)),
    };
  });
}

function claim(taken: Set<string>, candidate: (count: number) => string): string {
  let count = 1;
  while (taken.has(candidate(count).toLowerCase())) count++;
  taken.add(candidate(count).toLowerCase());
  return candidate(count);
}
