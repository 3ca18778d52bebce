export interface RowColumn {
  name: string;
  type: 'integer' | 'string';
}

const FIRST = ['_seq', '_pos', '_del', '_ins'];

/** The columns of the rows, which are never empty, in the order shown. */
export function rowColumns(rows: readonly Record<string, unknown>[]): RowColumn[] {
  const columns = Object.entries(rows[0] ?? {}).map(([name, value]): RowColumn => ({
    name,
    type: typeof value === 'number' ? 'integer' : 'string',
  }));
  const place = ({ name }: RowColumn) => (FIRST.includes(name) ? FIRST.indexOf(name) : FIRST.length);
  return columns.sort((a, b) => place(a) - place(b));
}
