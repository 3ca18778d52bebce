import { BIGINT, BOOLEAN, DOUBLE, VARCHAR, type DuckDBType, type DuckDBValue } from '@duckdb/node-api';

/** Takes a value and gives the placeholder that stands for it. */
export type Bind = (value: string | number | boolean) => string;

/** SQL text with its bound values. Nothing that a request carries ever becomes part of the text. */
export class Statement {
  readonly values: DuckDBValue[] = [];
  readonly types: DuckDBType[] = [];
  readonly text: string;

  constructor(write: (bind: Bind) => string) {
    this.text = write((value) => {
      // A whole number bound as a double would cost an integer column its row group statistics.
      const whole = Number.isSafeInteger(value);
      this.types.push(
        typeof value === 'string' ? VARCHAR : typeof value === 'boolean' ? BOOLEAN : whole ? BIGINT : DOUBLE,
      );
      return `$${this.values.push(whole ? BigInt(value) : value)}`;
    });
  }
}

export function quoteName(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

/** For the few places where SQL takes no bound value, such as the path of a database. */
export function quoteText(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}
