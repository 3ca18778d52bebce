/**
 * Splits typed PMIDs at their commas and turns those of one to fifteen digits, which a number
 * holds exactly, into numbers: "123, abc" gives [123].
 */
export const PMID = /^\d{1,15}$/;

export function pmidTexts(typed: string): string[] {
  return typed.split(',').flatMap((piece) => piece.trim() || []);
}

export function pmidNumbers(texts: readonly string[]): number[] {
  return texts.filter((text) => PMID.test(text)).map(Number);
}
