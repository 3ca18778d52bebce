/*
 * Copies a region from a finished cache into a new table, joining the long texts and annotation
 * layers to the file's own rows. A first query finds the lowest and highest row number in the
 * region; these bounds narrow each layer before the copy joins it.
 */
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
  // Both queries share this condition, so the bounds cover every row copied. Touching is not
  // overlapping: for the span 100 to 200, a row 150 to 250 is taken, one 200 to 300 is not.
  const rowsOf = (select: (rows: string) => string) =>
    new Statement((bind) =>
      select(`${cached.relation} AS base
        WHERE ${equalsAnySql(column, [chromosome], bind)(quoteName(column.name))}
          AND ${spanSql.start} < ${bind(end)} AND ${spanSql.end} > ${bind(start)}`),
    );
  // The engine would read the layers of the whole genome.
  const bounds = rowsOf((rows) => `SELECT min(${ROW_NUMBER}), max(${ROW_NUMBER}) FROM ${rows}`);
  const [[first, last] = []] = await engine.query(bounds, signal);
  // Without a match both bounds are null and become 0; the copy then makes an empty table.
  const near = `WHERE ${ROW_NUMBER} BETWEEN ${Number(first)} AND ${Number(last)}`;
  const joins = cached.layers.map(
    ({ relation }, index) => `LEFT JOIN (FROM ${relation} ${near}) AS layer_${index} USING (${ROW_NUMBER})`,
  );
  // Row numbers are shifted, not closed up: with `firstRowNumber` 1001, row 5 becomes 1005.
  const copied = rowsOf(
    (rows) => `CREATE TABLE ${table} AS
      SELECT * REPLACE (${firstRowNumber - 1} + ${ROW_NUMBER} AS ${ROW_NUMBER})
      FROM (FROM ${rows}) ${joins.join(' ')}`,
  );
  await engine.query(copied, signal);
  return Number((await engine.query(`SELECT count(*) FROM ${table}`))[0]?.[0]);
}
