import { columnCalled, mistakenTotal, type MistakenTotal } from '#shared/column-names';
import type { ColumnSemantic } from '#shared/enumerations';
import { ROLE_KEYS, type ColumnConfigEntry, type OtherEntries } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';
import { quoteName } from './sql.ts';

export const ROW_NUMBER = '_row_number';

const ROW_NUMBER_COLUMN: ColumnConfigEntry = { name: ROW_NUMBER, type: 'INTEGER' };

/** With `sql` it is not stored, but worked out from other columns. */
type MatchedColumn = ColumnConfigEntry & { sql?: string };

export type ValueKind = 'number' | 'boolean' | 'text';

/** Of the cell, or of its items when it is a list. The entry's own `type` decides, never its template. */
export function valueKind({ type }: ColumnConfigEntry): ValueKind {
  if (type === 'INTEGER' || type === 'FLOAT' || type === 'FREQUENCY') return 'number';
  return type === 'BOOLEAN' ? 'boolean' : 'text';
}

export function sqlType(column: ColumnConfigEntry): string {
  const isWhole = column.type === 'INTEGER' && !column.admitsFractions;
  const types = { number: isWhole ? 'BIGINT' : 'DOUBLE', boolean: 'BOOLEAN', text: 'VARCHAR' };
  return types[valueKind(column)] + (column.multiValued ? '[]' : '');
}

export function cellSql(column: MatchedColumn): string {
  return column.sql ?? quoteName(column.name);
}

/** Of a list, the items in a row. */
export function textSql(column: ColumnConfigEntry): string {
  return column.multiValued ? `array_to_string(${cellSql(column)}, ',')` : cellSql(column);
}

/** What a filter looks for a value in: for the cell of one transcript, the list of all transcripts' values. */
export function matchedColumn(column: ColumnConfigEntry): MatchedColumn {
  const { allEntriesKey, otherEntries, ...shown } = column;
  if (otherEntries) return { ...shown, multiValued: true, sql: withOtherEntriesSql(column, otherEntries) };
  return allEntriesKey ? { ...shown, name: allEntriesKey, multiValued: true } : column;
}

export function hasOtherEntriesSql({ key, part }: OtherEntries): string {
  return `contains(${quoteName(key)}, '&&${part}&')`;
}

function withOtherEntriesSql(column: ColumnConfigEntry, { key, part }: OtherEntries): string {
  const cell = column.multiValued ? `array_to_string(${cellSql(column)}, '&')` : cellSql(column);
  const others = `nullif(split_part(split_part(${quoteName(key)}, '&&${part}&', 2), '&&', 1), '')`;
  if (valueKind(column) === 'text') return `string_split(nullif(concat_ws('&', ${cell}, ${others}), ''), '&')`;
  const numbers = `list_concat([${cell}], try_cast(string_split(${others}, '&') AS DOUBLE[]))`;
  return `nullif(list_filter(${numbers}, lambda _number: NOT isnan(_number)), [])`;
}

export const allEntriesKeyOf = (name: string) => `${name}.all`;

/** A row has, after a column, the list of all entries' values that it is matched against. */
export function rowColumns(columns: readonly ColumnConfigEntry[]): ColumnConfigEntry[] {
  return columns.flatMap((column) => (column.allEntriesKey ? [column, matchedColumn(column)] : [column]));
}

/** A table's relation ends with the hidden columns. */
export function storedColumns(columns: readonly ColumnConfigEntry[]): ColumnConfigEntry[] {
  const hidden = new Set(columns.flatMap(({ otherEntries }) => otherEntries?.key ?? []));
  return [...rowColumns(columns), ...[...hidden].map((name): ColumnConfigEntry => ({ name, type: 'STRING' }))];
}

/** `advice` says how a file comes by a fact, such as the gene, that no column of it tells. */
export function findColumn(
  columns: readonly ColumnConfigEntry[],
  key: string,
  advice?: (fact: ColumnSemantic) => string | undefined,
): ColumnConfigEntry {
  if (key.toLowerCase() === ROW_NUMBER) return ROW_NUMBER_COLUMN;
  const column = columnCalled(columns, key);
  if (column) return column;
  const mistaken = mistakenTotal(columns, key);
  if (mistaken) throw new HttpError(400, mistakenTotalText(key, mistaken));
  const fact = ROLE_KEYS.get(key.toLowerCase());
  const help = fact && advice?.(fact);
  const lack = help ? `This file names no ${key.toLowerCase()}s. ${help}` : `This table has no column "${key}".`;
  throw new HttpError(400, lack);
}

function mistakenTotalText(key: string, { total, frequency, ofPeople }: MistakenTotal<ColumnConfigEntry>): string {
  const counted = `"${key}" is counted among this file's people: ${total.name}.`;
  if (frequency) return `${counted} For a population's frequency, write ${frequency.name}.`;
  const own = ofPeople.map(({ name, call }) => `${name} (${call?.sample})`);
  return own.length > 0 ? `${counted} For one of them, write ${own.join(' or ')}.` : counted;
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
    const name = claim(keys, (count) => (count === 1 ? key : `${key}_${count}`));
    return {
      ...column,
      name,
      ...(column.allEntriesKey && { allEntriesKey: allEntriesKeyOf(name) }),
      label: claim(labels, (count) => (count === 1 ? label : `${label} (${(count === 2 && column.source) || count})`)),
    };
  });
}

function claim(taken: Set<string>, candidate: (count: number) => string): string {
  let count = 1;
  while (taken.has(candidate(count).toLowerCase())) count++;
  taken.add(candidate(count).toLowerCase());
  return candidate(count);
}
