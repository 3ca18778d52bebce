/*
 * Checks the arithmetic behind the CNV view: the bucket scale, zooming, panning, ticks, labels and
 * the reading of loci.
 */
import { describe, expect, it } from 'vitest';
import { bucketScale, CnvAxis, formatCoordinate, viewOfGene, viewOfLocus } from './cnv-view';

const view = (start: number, end: number, chr = 'chr7') => ({ chr, start, end });
/**
 * The gap from 1400 to 2000 counts towards the mean width: (2200 - 1000) / 3 = 400.
 */
const BUCKETS = [view(1000, 1100), view(1100, 1400), view(2000, 2200)];

describe('equal buckets', () => {
  // 600 lies one mean width before the first bucket, hence -1. 1250 is halfway through the second,
  // hence 1.5.
  it.each([
    [600, -1],
    [1050, 0.5],
    [1250, 1.5],
    [2000, 2],
    [2200, 3],
    [2600, 4],
  ])('maps %d to the index %d and back', (position, index) => {
    expect(bucketScale(BUCKETS).toUnits(position)).toBe(index);
    expect(bucketScale(BUCKETS).toPosition(index)).toBe(position);
  });

  it('gives every bucket one width, and a gap none', () => {
    const axis = new CnvAxis(view(1000, 2200), 300, bucketScale(BUCKETS));
    // 1700 lies in the gap and falls on the end of the second bucket, 2 of 3 units or 200 pixels.
    expect([1100, 1400, 1700, 2000, 2200].map((at) => axis.genomicToPixel(at))).toEqual([100, 200, 200, 200, 300]);
  });

  // Both ends of this view have the unit 2, so the axis falls back to plain positions, here one
  // base per pixel.
  it.each([[[]], [BUCKETS]])('can still be panned where the view holds no bucket', (buckets) => {
    expect(new CnvAxis(view(1500, 1900), 400, bucketScale(buckets)).panned(-100)).toEqual(view(1600, 2000));
  });
});

// Pixel 200 of the first view is position 1250, a quarter of the way in, and still is in 750 to
// 2750. The last would shrink to 40 bases, so its end moves out to 1060.
it.each([
  ['keeps the anchor', view(1000, 2000), 2, view(750, 2750)],
  ['stops at 0', view(100, 1100), 2, view(0, 1850)],
  ['stops at 50 bases', view(1000, 1080), 0.5, view(1010, 1060)],
])('zooming %s', (_, from, factor, to) => {
  expect(new CnvAxis(from, 800).zoomed(factor, 200)).toEqual(to);
});

it('keeps the span when panned against an end', () => {
  expect(new CnvAxis(view(100, 1100), 800).panned(400)).toEqual(view(0, 1000));
  expect(new CnvAxis(view(249e6, 250e6), 800).panned(-400)).toEqual(view(249e6, 250e6));
});

// 300,000 / 8 = 37,500 is rounded up to a step of 40,000. In 400 pixels that is about 53 pixels,
// under the 60 a label needs, so every second tick drops out.
it.each([
  [800, '120k 160k 200k 240k 280k 320k 360k 400k'],
  [400, '120k 200k 280k 360k'],
])('has room for these ticks in %d pixels', (width, labels) => {
  const ticks = new CnvAxis(view(100_000, 400_000), width).ticks();
  expect(ticks.map(({ label }) => label).join(' ')).toBe(labels);
});

it('writes ticks out that would all read alike', () => {
  const [first, second] = new CnvAxis(view(7_670_000, 7_674_000), 800).ticks();
  expect([first?.label, second?.label]).toEqual([7_670_000, 7_670_500].map((at) => at.toLocaleString()));
});

it('writes coordinates short', () => {
  expect([0, 999.4, 1234, 1_500_000, 2e6].map(formatCoordinate)).toEqual(['0', '999', '1.2k', '1.5M', '2M']);
});

// A single position gets 200,000 bases on either side, cut at 0. An end before the start gives
// 1000 bases from the start.
it.each([
  ['chr7:1000000-1200000', view(1e6, 1.2e6)],
  ['CHR7 1000000 1200000', view(1e6, 1.2e6)],
  ['chr7:1,000,000–1,200,000', view(1e6, 1.2e6)],
  ['chr7:100', view(0, 200_100)],
  ['chr7:500-100', view(500, 1500)],
  ['CHRNA7', undefined],
  ['NKX2-5', undefined],
])('reads the search %s', (text, found) => expect(viewOfLocus(text)).toEqual(found));

// A fifth of the first gene is 2000, so the least padding of 5000 applies; the second gets
// 200,000.
it('pads a gene', () => {
  expect(viewOfGene(view(1000, 11_000, '7'))).toEqual(view(0, 16_000));
  expect(viewOfGene(view(1e6, 2e6))).toEqual(view(800_000, 2_200_000));
});
