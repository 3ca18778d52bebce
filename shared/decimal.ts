const DECIMAL = /^[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;

/** Stricter than `Number`, which also reads an empty text, "0x1F" and "Infinity". */
export function isDecimal(text: string): boolean {
  return DECIMAL.test(text);
}
