import { ColumnSemantic } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import { buildTableColumns, plainColumn, type TableColumn } from '../../query/columns/table-column';

/** Columns from a sketch such as "a* (b) c": a star pins, parentheses hide. */
export function columnsFrom(sketch: string): TableColumn[] {
  return sketch
    .split(' ')
    .map((word) =>
      plainColumn(word.replace(/[()*]/g, ''), { visible: !word.includes('('), sticky: word.includes('*') }),
    );
}

export function sketchOf(columns: readonly TableColumn[]): string {
  return columns.map(({ key, visible, sticky }) => (visible ? key : `(${key})`) + (sticky ? '*' : '')).join(' ');
}

export type Facts = Partial<Record<ColumnSemantic, CellValue>>;

/** A row with these values, and columns that give each its role. */
export function rowWithRoles(facts: Facts) {
  const roles = Object.values(ColumnSemantic).filter((role) => role in facts);
  return [
    buildTableColumns(
      roles.map((role) => ({ name: role, role })),
      [],
    ),
    facts,
  ] as const;
}
