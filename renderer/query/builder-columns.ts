import type { BackendColumnType } from '#shared/enumerations';
import { isNumericColumnType } from './columns/table-column';

/** A column as the query editors see it. */
export interface BuilderColumn {
  name: string;
  type: 'number' | 'string';
}

export function toBuilderColumns(
  columns: readonly { key: string; columnType?: BackendColumnType }[] | undefined,
): BuilderColumn[] {
  return (columns ?? []).map(({ key, columnType }) => ({
    name: key,
    type: isNumericColumnType(columnType) ? 'number' : 'string',
  }));
}
