import { DuckDBInstance } from '@duckdb/node-api';

/** 250 rows of which any can be worked out by hand: row n has the gene "GENE" + n % 5 and the depth 3 × n. */
const COVERAGE_ROWS = `
  SELECT 'chr' || (1 + n % 3) AS chrom, 1000 * n AS pos, 'GENE' || n % 5 AS gene, 3 * n AS depth, n / 8 AS ratio
  FROM range(1, 251) AS numbers(n)`;

/** Writes the rows of a query. Returns the path. */
export async function writeParquet(path: string, select = COVERAGE_ROWS): Promise<string> {
  const instance = await DuckDBInstance.create(':memory:');
  const connection = await instance.connect();
  try {
    await connection.run(`COPY (${select}) TO '${path.replaceAll("'", "''")}' (FORMAT parquet)`);
    return path;
  } finally {
    connection.closeSync();
    instance.closeSync();
  }
}

/** Two columns, one row and one wrong byte in the footer. The engine that reads it refuses every further statement. */
export const FATAL_PARQUET = Buffer.from(
  'UEFSMRUAFQwVECwVAhUAFQYVBgAABhQCAAAAMTcVABUIFQwsFQIVABUGFQYAAAQMBQAAABUCGTw1ABgNZHVja2RiX3NjaGVtYRUEABUMJQAYBWNocm9tJQAAFQIlABgDcG9zJSIAFgIZHBksJgAcFQwZFQAZGAVjaHJvbRUCFgIWLhYBJgg8GAIxNxgCMTcWACgCMTcYAjE3EREAGRwVABUAFQIAAAAmABwVAhkVABkYA3BvcxUCFgIWKhYuJjo8GAQFAAAAGAQFAAAAFgAoBAUAAAAYBAUAAAAREQAZHBUAFQAVAgAAABZYFgImCBZgACgoRHVja0RCIHZlcnNpb24gdjIuMC4wIChidWlsZCBkNTRjYmJlM2RmKRksHAAAHAAAAPAAAABQQVIx',
  'base64',
);
