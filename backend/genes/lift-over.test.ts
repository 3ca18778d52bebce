/*
 * Lifts places from hg19 to hg38 and back, and accepts either the right place or none. Held-out
 * markers and exons run through `liftBases` in bulk, single positions through `liftRange`, and the
 * last test brings in alleles by way of `liftVariant`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { GenomeBuild } from '#shared/local-import';
import { liftBases, liftRange, liftVariant } from './lift-over.ts';
import { readTable } from './reference-data.ts';

const liftPosition = async (chr: string, at: number, into: GenomeBuild) =>
  (await liftRange({ chr, start: at, end: at }, into))?.start;

test('exons and markers that had no part in the blocks get their true place or none', async () => {
  const toPlaces = ([chr = '', hg19, hg38]: string[]) => ({ chr, length: 1, hg19: Number(hg19), hg38: Number(hg38) });
  const markers = await readTable('lift-over/held-out-markers', toPlaces);
  // The length is counted in hg19 with both ends included, so 101 to 200 would be 100 bases. The
  // end in hg38 is worked out from it, which means that an exon must keep its length.
  const exons = await readTable('lift-over/held-out-exons', ([chr = '', hg19, end, hg38]) => ({
    ...toPlaces([chr, hg19 ?? '', hg38 ?? '']),
    length: Number(end) - Number(hg19) + 1,
  }));
  for (const [from, into] of [
    ['hg19', 'hg38'],
    ['hg38', 'hg19'],
  ] as const) {
    let placed = 0;
    for (const { chr, length, ...places } of [...markers.all(), ...exons.all()]) {
      const rangeIn = (build: GenomeBuild) => ({ chr, start: places[build], end: places[build] + length - 1 });
      const lifted = await liftBases(rangeIn(from), into);
      // A missing place only lowers the count that is checked below; a wrong one fails at once.
      if (!lifted) continue;
      assert.deepEqual(lifted, rangeIn(into));
      placed++;
    }
    assert.ok(placed >= 1980, `${placed} of 2,000 have a place in ${into}`);
  }
});

test('well-known places of both genomes lead to each other', async () => {
  for (const [chr, hg19, hg38] of [
    // BRAF p.Val600Glu, and G6PD p.Ser188Phe, where only exons are witnesses.
    ['7', 140_453_136, 140_753_336],
    ['X', 153_762_634, 154_534_419],
    // In RPS19. The markers on both sides move by one base more.
    ['19', 42_365_276, 41_861_207],
    // SRY
    ['Y', 2_655_180, 2_787_139],
  ] as const) {
    assert.deepEqual([await liftPosition(chr, hg19, 'hg38'), await liftPosition(chr, hg38, 'hg19')], [hg38, hg19]);
  }
});

test('there is no answer outside the blocks, and none for bases across two of them', async () => {
  for (const [chr, at] of [
    // Of hg19, "chrM" can be an older sequence.
    ['chrM', 3243],
    ['1', 125_000_000],
    // In HJV, which is turned.
    ['1', 145_415_420],
  ] as const) {
    // The last position lies in a stretch of `TURNED`, but a single base is shorter than
    // `SHORTEST_TURNED`, so it gets no answer from there either.
    assert.equal(await liftPosition(chr, at, 'hg38'), undefined);
  }
  assert.deepEqual(await liftBases({ chr: 'chrMT', start: 3243, end: 3245 }, 'hg38'), {
    chr: 'M',
    start: 3243,
    end: 3245,
  });
  assert.deepEqual(await liftBases({ chr: 'chrM', start: 1, end: 16_569 }, 'hg19'), {
    chr: 'MT',
    start: 1,
    end: 16_569,
  });
  const fromCftrToBraf = { chr: '7', start: 117199644, end: 140453136 };
  // The start moves by 359,946 bases and the end by 300,200, so they lie in two blocks.
  // `liftRange` accepts that as long as the ends keep their order; `liftBases` wants one block.
  assert.deepEqual(await liftRange(fromCftrToBraf, 'hg38'), { chr: '7', start: 117559590, end: 140753336 });
  assert.equal(await liftBases(fromCftrToBraf, 'hg38'), undefined);
});

test('an allele that the sequence contradicts has no place in hg38', async () => {
  // Answers "A" wherever it is asked, so the reference allele "A" agrees with it and "G" does not.
  const sequence = { path: '', indexPath: '', lengthOf: () => Infinity, bases: async () => 'A' };
  const lift = (ref: string) => liftVariant({ chr: 'chr7', pos: 140453136, ref, alt: 'T' }, 'hg38', sequence);
  assert.deepEqual([await lift('A'), await lift('G')], [{ chr: '7', pos: 140753336, ref: 'A', alt: 'T' }, undefined]);
});
