// What a chromosome is called, and the order in which people list them.

/** What NCBI calls them, in any version. X is the 23rd, and Y the 24th. */
export const REFSEQ_NAME = /^NC_0000(0[1-9]|1\d|2[0-4])\.\d+$/;
export const REFSEQ_MITOCHONDRION = 'NC_012920.1';
export const REFSEQ_LETTERS = new Map([
  [23, 'X'],
  [24, 'Y'],
]);

/** "chr17", "17" and "NC_000017.11" are one chromosome, and so are "chrM", "MT" and "NC_012920.1". */
export function chromosomeKey(name: string): string {
  const key = name.toUpperCase().replace(/^CHR/, '');
  if (key === 'MT' || key === REFSEQ_MITOCHONDRION) return 'M';
  const number = key.startsWith('NC_') && Number(REFSEQ_NAME.exec(key)?.[1]);
  return number ? (REFSEQ_LETTERS.get(number) ?? String(number)) : key;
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
