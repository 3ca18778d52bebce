// The rules of the genes lists and variants lists that users keep.

export const LIST_NAME = /^[a-zA-Z0-9_-]+$/;
export const LIST_VERSION = /^\d+\.\d+\.\d+$/;

/** Of a genes list, and of a list that is made on the variant page. */
export const FIRST_LIST_VERSION = '1.0.0';

export function listNameFromTitle(title: string): string {
  return title.toLowerCase().replace(/[^a-z0-9_-]/gu, '_');
}

/** Nothing for a blank text. */
export function parseGeneQuery(text: string): { hgncId: number } | { symbol: string } | undefined {
  const symbol = text.trim();
  const digits = /^(?:HGNC:)?(\d+)$/i.exec(symbol)?.[1];
  if (digits) return { hgncId: Number(digits) };
  return symbol ? { symbol } : undefined;
}
