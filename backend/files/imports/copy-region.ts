import { found } from '../../http/http-error.ts';
import { ROW_NUMBER } from '../../tables/columns.ts';
import { quoteName, Statement } from '../../tables/sql.ts';
import { equalsAnySql } from '../../tables/text-equality.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import type { Span } from '../compression/region-index.ts';
import type { CachedTable } from './cached-table.ts';
import type { RowSource } from './file-format.ts';

/** Copies the cached rows that overlap a span into a new table; returns their number. */
export async function copyRegion(
  engine: TableEngine,
  cached: CachedTable,
  spanSql: RowSource['spanSql'],
  { chromosome, start, end }: Span,
  { table, firstRowNumber, signal }: { table: string; firstRowNumber: number; signal: AbortSignal },
): Promise<number> {
  const column = found(
    cached.table.config.columns.find(({ role }) => role === 'CHROMOSOME'),
    'A chromosome column',
  );
  const joins = cached.layers.map(
    ({ relation }, index) => `LEFT JOIN ${relation} AS layer_${index} USING (${ROW_NUMBER})`,
  );
  const statement = new Statement(
    (bind) => `CREATE TABLE ${table} AS
      SELECT * REPLACE (${firstRowNumber - 1} + ${ROW_NUMBER} AS ${ROW_NUMBER}) FROM ${cached.relation} AS base ${joins.join(' ')}
      WHERE ${equalsAnySql(column, [chromosome], bind)(quoteName(column.name))}
        AND ${spanSql.start} < ${bind(end)} AND ${spanSql.end} > ${bind(start)}`,
  );
  await engine.query(statement, signal);
  return Number((await engine.query(`SELECT count(*) FROM ${table}`))[0]?.[0]);
}
