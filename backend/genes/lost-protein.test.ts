/*
 * Runs `lostFrom` or `lostWith` and hands the result to `strengthOfLoss`, on one small transcript
 * and on its mirror image. The cases are written in places of the plus strand and must come out
 * the same on the minus strand, where start and end change roles.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { lostFrom, lostWith, strengthOfLoss, type LostProtein } from './lost-protein.ts';
import { FORWARD, mirroredBase, mirroredModel } from './mirrored.fixture.ts';
import type { TranscriptModel } from './transcript-model.ts';

test('a loss is as strong as what it leaves of the protein, on either strand', () => {
  const aSnv = (pos: number) => ({ chr: '1', pos, ref: 'A', alt: 'C' });
  // `FORWARD` has 603 coding bases, so 200 codons before the stop codon. A loss from 4170 has 182
  // codons before it and costs 18 of 200, a share of 0.09 that is not large. A known variant at
  // 4210 has 196 before it and raises the strength; 4222 lies in the stop codon and does not.
  const cases: [
    why: string,
    lost: number | [number, number],
    known: number | undefined,
    strength: string | undefined,
  ][] = [
    ['51 bases before the last junction', 3050, undefined, 'VERY_STRONG'],
    ['50 bases before it', 3051, undefined, 'STRONG'],
    ['near the end of the protein', 4170, undefined, 'MODERATE'],
    ['before a known variant', 4170, 4210, 'STRONG'],
    ['behind a known variant', 4170, 4100, 'MODERATE'],
    ['before one of the stop codon', 4170, 4222, 'MODERATE'],
    ['before one of the 3′ UTR', 4170, 4300, 'MODERATE'],
    ['the second exon, in frame', [1900, 2200], undefined, 'STRONG'],
    ['a little in frame, before a known variant', [2001, 2030], 4000, 'MODERATE'],
    ['a part that shifts the frame', [1900, 2010], undefined, 'VERY_STRONG'],
    ['the last exon but one: what follows is misread behind the last junction', [2900, 3200], undefined, 'STRONG'],
    ['the start codon, in whole codons', [900, 1200], undefined, 'VERY_STRONG'],
    ['an intron', [2100, 3000], undefined, undefined],
  ];
  for (const [why, lost, known, strength] of cases) {
    for (const model of [FORWARD, mirroredModel(FORWARD)]) {
      const place = model === FORWARD ? (position: number) => position : mirroredBase;
      // Mirroring turns the ends round: 1900 and 2200 become 98,100 and 97,800, and a span needs
      // the smaller one first. A lone number leaves `end` undefined, which selects `lostFrom`
      // below.
      const [start, end] = [lost]
        .flat()
        .map(place)
        .sort((a, b) => a - b);
      const protein: LostProtein | undefined =
        end === undefined ? lostFrom(model, start ?? 0) : lostWith(model, { start: start ?? 0, end });
      const pathogenic = known === undefined ? [] : [aSnv(place(known))];
      assert.equal(protein && strengthOfLoss(model, protein, pathogenic), strength, `${why}, ${model.strand}`);
    }
  }
  assert.equal(lostWith(FORWARD, { start: 2001, end: 2099 })?.share, 99 / 600);
  const oneExon: TranscriptModel = { strand: '+', exons: [{ start: 1, end: 900 }], coding: { start: 1, end: 900 } };
  // Without a junction no base counts towards decay, so the share decides: 298 of 299 codons.
  assert.equal(strengthOfLoss(oneExon, lostFrom(oneExon, 4), []), 'STRONG');
});
