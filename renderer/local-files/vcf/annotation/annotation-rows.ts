import type { AnnotationCatalogColumn } from '#shared/annotation';
import { groupColumnsByCategory, selectableColumnKeys } from './annotation-columns';

/** One line of a source's check list. It is ticked when all of its keys are chosen. */
export interface AnnotationRow {
  id: string;
  kind: 'group' | 'struct' | 'column' | 'child';
  label: string;
  keys: string[];
  description?: string;
  nested?: boolean;
}

/** The lines in display order, without the children of the collapsed structs. */
export function annotationRows(
  columns: readonly AnnotationCatalogColumn[],
  isCollapsed: (structName: string) => boolean,
): AnnotationRow[] {
  return groupColumnsByCategory(columns).flatMap(({ category, columns }): AnnotationRow[] => [
    {
      id: `group:${category}`,
      kind: 'group',
      label: `${category} (${columns.length})`,
      keys: selectableColumnKeys(columns),
    },
    ...columns.flatMap((column) => rowsOfColumn(column, isCollapsed(column.name))),
  ]);
}

function rowsOfColumn(column: AnnotationCatalogColumn, collapsed: boolean): AnnotationRow[] {
  const { name, description, nested, children } = column;
  const row = { id: name, label: name, description, keys: selectableColumnKeys([column]) };
  if (!children?.length) return [{ ...row, kind: 'column', nested }];

  const childRows = children.map((child): AnnotationRow => {
    const key = `${name}.${child.name}`;
    return { id: key, kind: 'child', label: child.name, description: child.description, keys: [key] };
  });
  return [{ ...row, kind: 'struct' }, ...(collapsed ? [] : childRows)];
}

export function isSingleColumn({ kind }: AnnotationRow): boolean {
  return kind === 'column' || kind === 'child';
}

/** The keys of the visible columns from one row to another, in either direction; none when a row is not shown. */
export function keysBetween(rows: readonly AnnotationRow[], fromId: string, toId: string): string[] {
  const columns = rows.filter(isSingleColumn);
  const ends = [fromId, toId].map((id) => columns.findIndex((row) => row.id === id));
  if (ends.includes(-1)) return [];
  return columns.slice(Math.min(...ends), Math.max(...ends) + 1).flatMap((row) => row.keys);
}
