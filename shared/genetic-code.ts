import { chromosomeKey } from '#shared/chromosome-key';

/** The residues of the codons TTT, TTC, TTA, TTG, TCT and so on. "*" is a stop. */
const CODES = {
  standard: 'FFLLSSSSYY**CC*WLLLLPPPPHHQQRRRRIIIMTTTTNNKKSSRRVVVVAAAADDEEGGGG',
  mitochondrial: 'FFLLSSSSYY**CCWWLLLLPPPPHHQQRRRRIIMMTTTTNNKKSS**VVVVAAAADDEEGGGG',
};
const BASES = 'TCAG';
const COMPLEMENTS: Record<string, string> = { A: 'T', C: 'G', G: 'C', T: 'A' };

export type GeneticCode = keyof typeof CODES;

export function geneticCodeOf(chromosome: string): GeneticCode {
  return chromosomeKey(chromosome) === 'M' ? 'mitochondrial' : 'standard';
}

/** One letter for each whole codon of bases in capitals; "X" for one with an unknown base. */
export function translate(bases: string, code: GeneticCode): string {
  const residue = (codon: string) =>
    /[^ACGT]/.test(codon)
      ? 'X'
      : CODES[code][codon.split('').reduce((index, base) => 4 * index + BASES.indexOf(base), 0)];
  return (bases.match(/.{3}/g) ?? []).map(residue).join('');
}

/** Leaves "N" and a gap as they are. */
export const complementBase = (base: string) => COMPLEMENTS[base] ?? base;

export function reverseComplement(bases: string): string {
  return Array.from(bases, (base) => COMPLEMENTS[base] ?? 'N')
    .reverse()
    .join('');
}

// prettier-ignore
const RESIDUES = Object.entries({
  A: 'Ala', R: 'Arg', N: 'Asn', D: 'Asp', C: 'Cys', Q: 'Gln', E: 'Glu', G: 'Gly', H: 'His', I: 'Ile',
  L: 'Leu', K: 'Lys', M: 'Met', F: 'Phe', P: 'Pro', S: 'Ser', T: 'Thr', W: 'Trp', Y: 'Tyr', V: 'Val', '*': 'Ter',
});

/** "Arg" for "R", and "Ter" for "*". */
export const residueName = (letter: string) => RESIDUES.find(([one]) => one === letter)?.[1];

export const residueLetter = (name: string) => RESIDUES.find(([, three]) => three === name)?.[0];
