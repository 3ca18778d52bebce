/** Takes a value and gives the placeholder that stands for it. */
export type Bind = (value: string | number | boolean) => string;

/** A whole number is a `bigint`: bound as a double, it would cost an integer column its row group statistics. */
export type BoundValue = string | number | boolean | bigint;

export interface BoundSql {
  readonly text: string;
  readonly values: readonly BoundValue[];
}

/** SQL text with its bound values. Nothing that a request carries ever becomes part of the text. */
export class Statement implements BoundSql {
  readonly values: BoundValue[] = [];
  readonly text: string;

  constructor(write: (bind: Bind) => string) {
    this.text = write((value) => `$${this.values.push(Number.isSafeInteger(value) ? BigInt(value) : value)}`);
  }
}

export function quoteName(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

/** For a reader of files, which takes a path for a pattern. */
export function quotePath(path: string): string {
  return quoteText(path.replace(/[[*?]/g, '[$&]'));
}

/** For the few places where SQL takes no bound value, such as the path of a database. */
export function quoteText(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}
