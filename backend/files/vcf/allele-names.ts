// What annotators call an allele when they do not call it as the line does.

const SYMBOLIC_NAMES: Partial<Record<string, string[]>> = {
  DEL: ['DELETION'],
  DUP: ['DUPLICATION', 'TANDEM_DUPLICATION'],
  INS: ['INSERTION'],
  INV: ['INVERSION'],
};

/** It stands for what other records say, or for nothing, and has no effect of its own. */
export function isPlaceholder(alt: string): boolean {
  return ['*', '<*>', '<NON_REF>'].includes(alt);
}

/** VEP writes the alleles of an indel without the first base when all share it, but for those with a star. */
export function namesInLine(ref: string, alts: readonly string[], annotator: string): string[] {
  const hasStar = (alt: string) => alt.includes('*');
  const losesFirstBase =
    annotator === 'vep' &&
    alts.some((alt) => alt.length !== ref.length) &&
    alts.every((alt) => hasStar(alt) || alt[0] === ref[0]);
  return alts.map((alt) => (losesFirstBase && !hasStar(alt) ? alt.slice(1) || '-' : alt));
}

/** In capitals, the likeliest first. */
export function otherNames(reference: string, alternate: string): string[] {
  const [ref, alt] = [reference.toUpperCase(), alternate.toUpperCase()];
  if (alt.startsWith('<')) return [alt, alt.slice(1, -1), ...(SYMBOLIC_NAMES[alt.slice(1, 4)] ?? [])];
  let [start, end] = [0, 0];
  const shorter = Math.min(ref.length, alt.length);
  while (start < shorter && ref[start] === alt[start]) start++;
  while (start + end < shorter && ref.at(-1 - end) === alt.at(-1 - end)) end++;
  const minimal = alt.slice(start, alt.length - end) || '-';
  return [minimal, ...(start > 0 ? [alt.slice(1) || '-'] : []), alt];
}
