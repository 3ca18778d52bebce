import type { BackendColumnType } from '#shared/enumerations';

/** A column as the query editors see it. */
export interface BuilderColumn {
  name: string;
  type: 'number' | 'string';
}

export function isNumericType(type: BackendColumnType | undefined): boolean {
  return type === 'INTEGER' || type === 'FLOAT' || type === 'FREQUENCY';
}

export function toBuilderColumns(
  columns: readonly { key: string; columnType?: BackendColumnType }[] | undefined,
): BuilderColumn[] {
  return (columns ?? []).map(({ key, columnType }) => ({
    name: key,
    type: isNumericType(columnType) ? 'number' : 'string',
  }));
}
