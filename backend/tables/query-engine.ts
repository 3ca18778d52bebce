import type { CellValue } from '#shared/table-database';
import type { BoundSql } from './sql.ts';

export type Portions = AsyncIterable<CellValue[][]>;

/** What a table asks of the engine that its relation lies in. */
export interface QueryEngine {
  /** A name for a table or database that is never given out again. */
  newName(prefix: string): string;
  /** The rows of one statement, as values that JSON can carry. */
  query(statement: BoundSql | string, signal?: AbortSignal): Promise<CellValue[][]>;
  /** As `query`, for rows that need not all fit into memory. */
  stream(statement: BoundSql, consume: (portions: Portions) => Promise<void>, signal?: AbortSignal): Promise<void>;
}
