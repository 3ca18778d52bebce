// What a chromosome is called, and the order in which people list them.

/** "chr17" and "17" are one chromosome, and so are "chrM" and "MT". */
export function chromosomeKey(name: string): string {
  const key = name.toUpperCase().replace(/^CHR/, '');
  return key === 'MT' ? 'M' : key;
}

/** Where they stand after the numbered ones. */
export const NAMED_RANKS = new Map([
  ['X', 1001],
  ['Y', 1002],
  ['M', 1003],
]);

/** Of any species. None for a contig that has no place in the order. */
export function chromosomeRank(name: string): number | undefined {
  const key = chromosomeKey(name);
  return /^\d{1,3}$/.test(key) ? Number(key) : NAMED_RANKS.get(key);
}
