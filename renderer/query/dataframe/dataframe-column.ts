/** A column of the older dataframe pages. */
export interface DataframeColumn {
  name: string;
  /** "String", "Integer", "Float", "number", "computed" ... */
  type?: string;
  multiValued?: boolean;
  sticky?: boolean;
}

export function isNumericDataframeType(type: string | undefined): boolean {
  return ['integer', 'decimal', 'float', 'number'].includes(type?.toLowerCase() ?? '');
}
