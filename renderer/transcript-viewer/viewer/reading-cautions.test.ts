import { expect, test } from 'vitest';
import { gene, SMALL_GENE, type Piece } from '../gene.fixture';
import { MutationEffectEngine } from '../mutation-effect-engine';
import { readingCautions } from './reading-cautions';

function cautionsOf(pieces: readonly Piece[], forward: boolean, edit?: (engine: MutationEffectEngine) => void) {
  const engine = new MutationEffectEngine(gene(pieces, forward));
  edit?.(engine);
  return readingCautions(engine, engine.buildViewModel(forward)).join(' ');
}

test('a changed splice site is named, on both strands, unless its exon is gone too', () => {
  for (const forward of [true, false]) {
    const change = (first: number, count = 1) =>
      cautionsOf(SMALL_GENE, forward, (engine) =>
        engine.deleteRange(forward ? first : engine.wildSeq.length - first - count, count),
      );
    expect(change(11)).toBe('');
    expect(change(12)).toContain('Splice site changed: Intron 1.');
    expect(change(14)).toBe('');
    expect(change(17)).toContain('Splice site changed: Intron 1.');
    // The exon behind it with the end of its intron.
    expect(change(16, 12)).toBe('');
  }
});

test('a stop codon inside the coding exons of the reference is told', () => {
  const selenoprotein: Piece[] = [['exon', 'ATGTGAAAATAA']];
  for (const forward of [true, false]) expect(cautionsOf(selenoprotein, forward)).toContain('a stop codon at AA 2.');
});
