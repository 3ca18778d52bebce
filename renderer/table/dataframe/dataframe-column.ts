import type { ColumnDescription } from '../in-memory/row-query';

/** A column of the older dataframe pages. */
export interface DataframeColumn extends ColumnDescription {
  multiValued?: boolean;
  sticky?: boolean;
}

export function isNumericDataframeType(type: string): boolean {
  return ['integer', 'decimal', 'float', 'number'].includes(type.toLowerCase());
}
