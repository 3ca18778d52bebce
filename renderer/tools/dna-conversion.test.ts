/*
 * Checks the conversions and the codon table against known sequences. A successful conversion must
 * have an empty error, and a refused one is recognised by its message.
 */
import { expect, it } from 'vitest';
import { codonTable, convertDna, type ToolMode, type TranslationMode } from './dna-conversion';

/**
 * Holds 13 codons. The eighth, TGA, ends the standard translation after seven letters; in the
 * mitochondrial code it is W, and reading goes on to the final TAG.
 */
const PLACEHOLDER = 'ATGGCCATTGTAATGGGCCGCTGAAAGGGTGCCCGATAG';

// The cases include lower case, tabs and line ends within the sequence, a leading stop codon that
// leaves nothing, and blank input, which is no error.
it.each<[ToolMode, TranslationMode, string, string]>([
  ['translate', 'classic', PLACEHOLDER, 'MAIVMGR'],
  ['translate', 'mitochondrial', PLACEHOLDER, 'MAIVMGRWKGAR'],
  ['translate', 'classic', ' atg\tgcc\r\ntaa ', 'MA'],
  ['translate', 'classic', 'TAAATG', ''],
  ['translate', 'classic', 'AGAAGG', 'RR'],
  ['translate', 'mitochondrial', 'AGAAGG', ''],
  ['translate', 'mitochondrial', 'ATATGA', 'MW'],
  ['reverse', 'classic', 'ATGC', 'CGTA'],
  ['complement', 'classic', 'atgc', 'TACG'],
  ['reverseComplement', 'classic', 'ATGC', 'GCAT'],
  ['complement', 'classic', ' \n', ''],
])('in mode %s with the %s code, %j gives %s', (toolMode, translationMode, text, output) => {
  expect(convertDna(text, toolMode, translationMode)).toEqual({ output, error: '' });
});

it('refuses letters that are no bases in every mode, and a part of a codon only where codons count', () => {
  for (const toolMode of ['translate', 'reverse', 'complement', 'reverseComplement'] as const) {
    for (const letter of ['N', 'u', 'R', '1', '-']) {
      expect(convertDna(`ATG${letter}`, toolMode, 'classic').error).toMatch(/^Invalid characters/);
    }
    // Four bases leave one over after the first codon, which matters to translation alone.
    const { output, error } = convertDna('ATGC', toolMode, 'classic');
    expect([output, error]).toEqual(
      toolMode === 'translate' ? ['', expect.stringMatching(/multiple of three/)] : [expect.any(String), ''],
    );
  }
});

it('lists the codons of both codes, which differ in four', () => {
  const [classic, mitochondrial] = [codonTable('classic'), codonTable('mitochondrial')];
  expect(classic).toHaveLength(64);
  // Both lists come in the same order, so the codons can be compared by index.
  const changed = mitochondrial.filter(({ aminoAcid }, index) => aminoAcid !== classic[index]?.aminoAcid);
  expect(changed.map(({ codon, aminoAcid }) => `${codon} ${aminoAcid}`)).toEqual([
    'AGA STOP',
    'AGG STOP',
    'ATA M',
    'TGA W',
  ]);
});
