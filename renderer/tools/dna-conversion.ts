/*
 * Converts DNA text in one of four modes and lists the codons of a genetic code. Input is
 * normalised first, then checked, and only then converted; a refusal comes back as text in error
 * and is not thrown. Translation and the codon table share the same mapping to the genetic codes.
 */
import { type GeneticCode, reverseComplement, translate } from '#shared/genetic-code';

export type ToolMode = 'translate' | 'reverse' | 'complement' | 'reverseComplement';
export type TranslationMode = 'classic' | 'mitochondrial';

/** Empty texts where there is none. */
export interface DnaConversion {
  output: string;
  error: string;
}

const CODES: Record<TranslationMode, GeneticCode> = { classic: 'standard', mitochondrial: 'mitochondrial' };

const reversed = (text: string) => text.split('').reverse().join('');

export function convertDna(text: string, toolMode: ToolMode, translationMode: TranslationMode): DnaConversion {
  // Whitespace must go before the checks, or a line break would count as an invalid letter and
  // distort the length.
  const bases = text.toUpperCase().replace(/\s/g, '');
  const failed = (error: string) => ({ output: '', error });
  if (/[^ATGC]/.test(bases)) return failed('Invalid characters found. A DNA sequence can only contain A, T, G, and C.');
  if (toolMode === 'translate' && bases.length % 3 !== 0)
    return failed('The DNA sequence length must be a multiple of three to be translated.');

  // Held as functions so that only the chosen conversion runs.
  const conversions: Record<ToolMode, () => string> = {
    // Cuts from the first stop onwards: TAAATG translates to *M and leaves an empty text.
    translate: () => translate(bases, CODES[translationMode]).replace(/\*.*/, ''),
    reverse: () => reversed(bases),
    // Reversing the reverse complement restores the order and leaves the bases exchanged: ATGC,
    // GCAT, TACG.
    complement: () => reversed(reverseComplement(bases)),
    reverseComplement: () => reverseComplement(bases),
  };
  return { output: conversions[toolMode](), error: '' };
}

/** All 64 codons in alphabetical order, each with its amino acid or "STOP". */
export function codonTable(translationMode: TranslationMode): { codon: string; aminoAcid: string }[] {
  // The order of these letters makes the list alphabetical, from AAA to TTT.
  const bases = 'ACGT'.split('');
  return bases
    .flatMap((first) => bases.flatMap((second) => bases.map((third) => first + second + third)))
    .map((codon) => ({ codon, aminoAcid: translate(codon, CODES[translationMode]).replace('*', 'STOP') }));
}
