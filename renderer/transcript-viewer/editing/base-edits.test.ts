/*
 * Checks that an edit picked on a drawn base gives the right variant on either strand, and that
 * the variants alone lead back to the same sequence. The engine changes in place, so each case
 * opens its own.
 */
import { describe, expect, it } from 'vitest';
import { gene, SMALL_GENE } from '../gene.fixture.ts';
import { MutationEffectEngine } from '../mutation-effect-engine.ts';
import { changeBase, deleteBases, insertBases } from './base-edits.ts';

const open = () => new MutationEffectEngine(gene(SMALL_GENE));
/**
 * Without the gaps, so that two engines can be compared by their bases.
 */
const sequence = ({ mutSeq }: MutationEffectEngine) => mutSeq.join('').replaceAll('-', '');

describe('an edit picked on a base', () => {
  // The window begins with CCGGATGAAACC at 1000.
  it.each<[string, (engine: MutationEffectEngine) => unknown, string, string?]>([
    ['a changed base', (engine) => changeBase(engine, 4, 'G', true), 'A-G'],
    ['one picked on the minus strand', (engine) => changeBase(engine, 4, 'G', false), 'A-C'],
    ['deleted bases', (engine) => deleteBases(engine, 4, 3, true), 'ATG-'],
    ['those to the right on the minus strand', (engine) => deleteBases(engine, 6, 3, false), 'ATG-'],
    ['inserted ones', (engine) => insertBases(engine, 4, 'TTC', true), 'A-TTCA', '-TTC'],
    ['inserted ones on the minus strand', (engine) => insertBases(engine, 4, 'TTC', false), 'A-GAAA', '-GAA'],
  ])('lists %s', (_, edit, original, normalized = original) => {
    // Column 4 is the A at 1004. On the minus strand a typed G is written as C, three bases
    // deleted from column 6 on are columns 4 to 6, and TTC goes in as GAA.
    const expected = { original: `chr7-1004-${original}`, normalized: `chr7-1004-${normalized}` };
    expect(edit(open())).toEqual(expected);
  });

  it('deletes what was inserted between the listed bases', () => {
    const engine = open();
    // The two inserted bases take columns 5 and 6, between the A and the T. They go with the
    // deletion but count neither towards its length nor in the variant.
    engine.insert(5, 'CC');
    expect(deleteBases(engine, 4, 2, true)?.original).toBe('chr7-1004-AT-');
    expect(sequence(engine).slice(0, 7)).toBe('CCGGGAA');
  });

  it('takes an inserted base for what it is, which no variant names', () => {
    const engine = open();
    engine.insert(5, 'CCC');
    // Columns 5 to 7 hold the inserted CCC. The first becomes T and the second is deleted, which
    // leaves ATCT from column 4 on.
    expect(changeBase(engine, 5, 'T', true)).toBeUndefined();
    expect(deleteBases(engine, 6, 1, false)).toBeUndefined();
    expect(sequence(engine).slice(4, 8)).toBe('ATCT');
    // From an inserted base on, each base counts: the C in column 7 and the T in column 8 are the
    // two, and only the T is in the reference.
    expect(deleteBases(engine, 7, 2, true)?.original).toBe('chr7-1005-T-');
  });

  it('comes back from its variant, whatever else was edited', () => {
    // A fixed seed gives the same edits on each run, so a failure can be repeated.
    let seed = 11;
    const random = (below: number) => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed % below;
    };
    const base = () => 'ACGT'[random(4)] ?? '';
    for (let round = 0; round < 100; round++) {
      const engine = open();
      const variants = Array.from({ length: 10 }, () => {
        // Looked up anew for each edit, as earlier insertions move the columns behind them.
        const column = engine.columnOfGenomicPos(1000 + random(38)) ?? 0;
        const forward = random(2) === 0;
        if (random(3) === 0) return changeBase(engine, column, base(), forward);
        if (random(2) === 0) return deleteBases(engine, column, 1 + random(4), forward);
        return insertBases(engine, column, base() + base(), forward);
      });
      const again = open();
      // Replayed in the order of the edits and in the normalized form, which names an insertion
      // without the base next to it.
      for (const variant of variants) again.applyGenomicVariant(variant?.normalized ?? '');
      expect(sequence(again)).toBe(sequence(engine));
      expect(again.mutStructure).toEqual(engine.mutStructure);
    }
  });
});
