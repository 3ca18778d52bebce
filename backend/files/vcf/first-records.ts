// A header promises less than a file holds, and not always the truth. The first records settle the columns.
import type { ColumnConfigEntry } from '#shared/table-database';
import { storedColumns } from '../../tables/columns.ts';
import type { RowBatch } from '../../tables/row-writer.ts';
import { impliedDeclaration } from './reserved-keys.ts';
import { LISTS_KEY, type VcfColumn } from './vcf-columns.ts';
import type { Declaration } from './vcf-header.ts';
import { fitCount, UNDECLARED } from './vcf-records.ts';

/** Of each kind. Free text in the INFO column would make a column of every sentence. */
const MAX_IMPLIED_KEYS = 200;

export function impliedDeclarations({ warnings }: RowBatch): Declaration[] {
  return (['INFO', 'FORMAT'] as const).flatMap((kind) =>
    [...(warnings.get(UNDECLARED[kind]) ?? [])].slice(0, MAX_IMPLIED_KEYS).map((id) => impliedDeclaration(kind, id)),
  );
}

/** The column in a type that holds what the rows had for it. */
export function widened(column: VcfColumn, { counts }: RowBatch): VcfColumn {
  const { admitsFractions: _, ...rest } = column;
  const hasLists = counts.has(fitCount('list', column.name));
  if (hasLists || counts.has(fitCount('misfit', column.name))) {
    const { otherEntries, ...text } = rest;
    // A text holds the whole list itself.
    const shape = otherEntries?.key === LISTS_KEY ? { ...text, ...(hasLists && { itemSeparators: ',' }) } : rest;
    return { ...shape, type: 'STRING', template: 'TEXT', cell: { ...column.cell, read: 'text' } };
  }
  const hasFractions = column.admitsFractions && counts.has(fitCount('fraction', column.name));
  return hasFractions ? { ...rest, type: 'FLOAT', template: 'DECIMAL' } : column;
}

/** The cells that are not empty, by column key. */
export function filledCells(columns: readonly ColumnConfigEntry[], { text }: RowBatch): Map<string, string[]> {
  const rows = new TextDecoder()
    .decode(text)
    .split('\n')
    .map((row) => row.split('\t'));
  return new Map(storedColumns(columns).map(({ name }, index) => [name, rows.flatMap((row) => row[index] || [])]));
}
