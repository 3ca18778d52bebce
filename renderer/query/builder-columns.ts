import { personOfKey } from '#shared/person-of-key';
import { isNumericColumnType, type TableColumn } from './columns/table-column';

/** A column as the query editors see it. */
export interface BuilderColumn {
  name: string;
  type: 'number' | 'string';
  /** Whose calls it holds, where its name does not say so. */
  person?: string;
}

export function toBuilderColumns(
  columns: readonly Pick<TableColumn, 'key' | 'columnType' | 'configEntry'>[] | undefined,
): BuilderColumn[] {
  return (columns ?? []).map(({ key, columnType, configEntry }) => ({
    name: key,
    type: isNumericColumnType(columnType) ? 'number' : 'string',
    person: configEntry && personOfKey(configEntry),
  }));
}
