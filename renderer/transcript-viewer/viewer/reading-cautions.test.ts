/*
 * Tests the warnings that go with a predicted protein: changed splice sites, a lost start codon
 * and an early stop in the reference. Cases are written as on the plus strand and mirrored for the
 * other, where the outcome must be the same.
 */
import { expect, test } from 'vitest';
import { reverseComplement } from '#shared/genetic-code';
import { gene, SMALL_GENE, type Piece } from '../gene.fixture';
import { MutationEffectEngine } from '../mutation-effect-engine';
import { readingCautions } from './reading-cautions';

/**
 * The cautions are joined into one text, so an empty string means that there was none at all.
 */
function cautionsOf(pieces: readonly Piece[], forward: boolean, edit?: (engine: MutationEffectEngine) => void) {
  const engine = new MutationEffectEngine(gene(pieces, forward));
  edit?.(engine);
  return readingCautions(engine, engine.buildViewModel(forward)).join(' ');
}

test('a changed splice site is named, on both strands, unless its exon is gone too', () => {
  for (const forward of [true, false]) {
    // A stretch counted from the 5' end begins, on the minus strand, at the length less its offset
    // and its own size.
    const change = (first: number, count = 1) =>
      cautionsOf(SMALL_GENE, forward, (engine) =>
        engine.deleteRange(forward ? first : engine.wildSeq.length - first - count, count),
      );
    expect(change(11)).toBe('');
    // Offset 12 is the first base of the intron and 11 the last of the exon. Two bases count at
    // either end, so 14 is already free.
    expect(change(12)).toContain('Splice site changed: Intron 1.');
    expect(change(14)).toBe('');
    expect(change(17)).toContain('Splice site changed: Intron 1.');
    // The exon behind it with the end of its intron.
    expect(change(16, 12)).toBe('');
  }
});

test('a lost start codon is told, unless an ATG still stands in its place', () => {
  // The coding sequence begins at 1004, after CCGG, and an A before it can stand in for the first one.
  const afterA: Piece[] = [['upstream', 'CC'], ['utr5', 'GA'], ...SMALL_GENE.slice(2)];
  const lost = 'Start codon lost. Where translation begins instead is not predicted.';
  const cases: [pieces: readonly Piece[], variant: string, caution: string][] = [
    [SMALL_GENE, '1004-A-G', lost],
    [SMALL_GENE, '1004-ATG-', lost],
    [SMALL_GENE, '1005-TGAA-', lost],
    [SMALL_GENE, '1004-A-', lost],
    [afterA, '1004-A-', ''],
    [SMALL_GENE, '1007-A-G', ''],
    [SMALL_GENE, '1007--CCC', ''],
    [SMALL_GENE, '1004--ATG', ''],
    [SMALL_GENE, '1003-G-T', ''],
    [[['exon', 'CTGAAATAA']], '1000-C-G', ''],
  ];
  // With afterA, the A at 1003 replaces the deleted one and ATG still stands. In SMALL_GENE a G is
  // there, and the same deletion leaves GTG.
  for (const [pieces, variant, caution] of cases) {
    for (const forward of [true, false]) {
      const shown = cautionsOf(pieces, forward, (engine) => {
        const [pos = '', ref = '', alt = ''] = variant.split('-');
        const end = 2000 + engine.wildSeq.length;
        // For a sequence of 40 bases, 1004-A-G becomes 1035-T-C: 2040 - 1004 - 1.
        const text = forward
          ? `7-${variant}`
          : `7-${end - Number(pos) - ref.length}-${reverseComplement(ref)}-${reverseComplement(alt)}`;
        // A refused variant would leave the sequence as it was, and the cases that expect no
        // caution would pass for nothing.
        expect(engine.applyGenomicVariant(text).message).toBeUndefined();
      });
      expect(shown, `${variant} ${forward}`).toBe(caution);
    }
  }
});

test('a stop codon inside the coding exons of the reference is told', () => {
  // The second codon is TGA, and the six coding bases behind it stay unread.
  const selenoprotein: Piece[] = [['exon', 'ATGTGAAAATAA']];
  for (const forward of [true, false]) expect(cautionsOf(selenoprotein, forward)).toContain('a stop codon at AA 2.');
});
