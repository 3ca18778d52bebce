import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { GenomeBuild } from '#shared/local-import';
import { liftBases, liftRange, liftVariant } from './lift-over.ts';
import { readTable } from './reference-data.ts';

const liftPosition = async (chr: string, at: number, into: GenomeBuild) =>
  (await liftRange({ chr, start: at, end: at }, into))?.start;

test('markers that had no part in the blocks get their true place or none', async () => {
  const markers = await readTable('shapeit4/held-out-markers', ([chr = '', hg19, hg38]) => ({
    chr,
    hg19: Number(hg19),
    hg38: Number(hg38),
  }));
  for (const [from, into] of [
    ['hg19', 'hg38'],
    ['hg38', 'hg19'],
  ] as const) {
    let placed = 0;
    for (const marker of markers.all()) {
      const position = await liftPosition(marker.chr, marker[from], into);
      if (position === undefined) continue;
      assert.equal(position, marker[into]);
      placed++;
    }
    assert.ok(placed >= 990, `${placed} markers have a place in ${into}`);
  }
});

test('there is no answer outside the blocks, and none for bases across two of them', async () => {
  assert.equal(await liftPosition('chr7', 140453136, 'hg38'), 140753336);
  for (const [chr, at] of [
    ['Y', 2655180],
    // Of hg19, "chrM" can be an older sequence.
    ['chrM', 3243],
    ['1', 125_000_000],
    // In RPS19. The markers on both sides move by 504,070 bases, this place by 504,069.
    ['19', 42_365_276],
  ] as const) {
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
  assert.deepEqual(await liftRange(fromCftrToBraf, 'hg38'), { chr: '7', start: 117559590, end: 140753336 });
  assert.equal(await liftBases(fromCftrToBraf, 'hg38'), undefined);
});

test('an allele that the sequence contradicts has no place in hg38', async () => {
  const sequence = { path: '', indexPath: '', lengthOf: () => Infinity, bases: async () => 'A' };
  const lift = (ref: string) => liftVariant({ chr: 'chr7', pos: 140453136, ref, alt: 'T' }, 'hg38', sequence);
  assert.deepEqual([await lift('A'), await lift('G')], [{ chr: '7', pos: 140753336, ref: 'A', alt: 'T' }, undefined]);
});
