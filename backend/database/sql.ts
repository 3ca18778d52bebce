import type { SQLInputValue } from 'node:sqlite';

/** Undefined is bound as NULL. */
export type SqlValue = SQLInputValue | undefined | Sql;

/** A statement or a piece of one. Its text comes from the code alone; its values are bound. */
export class Sql {
  readonly text: string;
  readonly values: SQLInputValue[];

  constructor(texts: TemplateStringsArray, values: SqlValue[]) {
    this.text = String.raw({ raw: texts }, ...values.map((value) => (value instanceof Sql ? value.text : '?')));
    this.values = values.flatMap((value) => (value instanceof Sql ? value.values : [value ?? null]));
  }
}

/** For a condition or a list of columns that several statements share. */
export const sql = (texts: TemplateStringsArray, ...values: SqlValue[]) => new Sql(texts, values);
