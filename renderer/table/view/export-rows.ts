import type { CellValue } from '#shared/table-database';
import type { RowValues } from '../../query/columns/cell-value';
import type { TableColumn } from '../../query/columns/table-column';

/** Raw values under the columns' display names. A map, because an object would move a heading such as "1001" to the front. */
export function exportRows(
  rows: readonly RowValues[],
  columns: readonly TableColumn[],
): Map<string, CellValue | undefined>[] {
  const namesakes = Map.groupBy(columns, ({ name, key }) => name || key);
  const headed = columns.map(({ name, key }) => {
    const heading = name || key;
    return { key, heading: namesakes.get(heading)?.length === 1 ? heading : `${heading} (${key})` };
  });
  return rows.map((row) => new Map(headed.map(({ heading, key }) => [heading, row[key]])));
}
