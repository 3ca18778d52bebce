// Fills for the letters of sequences, as CSS colours.

export const FRAMESHIFT_COLOR = 'var(--color-residue-shifted)';

export function aminoAcidColor(letter: string): string {
  if (letter === '*') return 'var(--color-residue-stop)';
  return `var(--color-residue-${/^[ACDEFGHIKLMNPQRSTVWY]$/.test(letter) ? letter.toLowerCase() : 'other'})`;
}

export function nucleotideColor(base: string): string {
  return `var(--color-nucleotide-${/^[ACGT]$/.test(base) ? base.toLowerCase() : 'other'})`;
}
