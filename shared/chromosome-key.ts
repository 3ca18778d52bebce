/** "chr17" and "17" are one chromosome, and so are "chrM" and "MT". */
export function chromosomeKey(name: string): string {
  const key = name.toUpperCase().replace(/^CHR/, '');
  return key === 'MT' ? 'M' : key;
}
