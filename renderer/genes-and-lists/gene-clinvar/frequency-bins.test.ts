/*
 * Checks how variants are counted into frequency bins, how the threshold is found and placed, and
 * how bar heights follow the logarithmic axis. The same five rows serve the first two tests.
 */
import { expect, it, vi } from 'vitest';
import type { ClinvarGeneVariant } from '#shared/gene-page';
import { frequencyBins, getLogHeight, thresholdFreq, thresholdPositionPercent, yAxisMax } from './frequency-bins';

const row = (code?: string, alleleFrequency?: number): ClinvarGeneVariant => ({
  chr: '1',
  pos: 1,
  ref: 'A',
  alt: 'C',
  variationId: 1,
  clinicalSignificanceGuessed: code,
  alleleFrequency,
});
const ROWS = [row('LP', 0.0003162), row('P', 0), row(), row('B', 1), row('US', 0)];

it('a bin holds its start and not its end, and only the five known classes', () => {
  // The row without a code is reported on the console, so the log is silenced for this call.
  const log = vi.spyOn(console, 'log').mockReturnValue();
  const filled = frequencyBins(ROWS).filter(({ benign, vus, pathogenic }) => benign + vus + pathogenic > 0);
  log.mockRestore();
  // The benign variant at frequency 1 is in no bin, because the last one ends just before 1.
  expect(filled).toEqual([
    { label: '< 0.00001', rangeStart: 0, rangeEnd: 0.00001, benign: 0, vus: 1, pathogenic: 1 },
    { label: '0.0003 - 0.001', rangeStart: 0.0003162, rangeEnd: 0.001, benign: 0, vus: 0, pathogenic: 1 },
  ]);
});

it('the threshold is the most common harmful variant, and 0 is one', () => {
  // With the first row gone, the pathogenic one at 0 sets the threshold. A pathogenic row without
  // a frequency sets none.
  expect([ROWS, ROWS.slice(1), ROWS.slice(2), [row('P')]].map(thresholdFreq)).toEqual([
    0.0003162,
    0,
    undefined,
    undefined,
  ]);
  // 0.0005 lies 0.398 of the way through the fifth of eleven bins on the logarithmic scale, so it
  // stands at 4.398 / 11, or 39.98 percent.
  const places = [0.0005, 0.001, 0.000001, 2, 0, undefined].map((at) =>
    thresholdPositionPercent(frequencyBins([]), at),
  );
  expect(places.map((place) => place.toFixed(2)).join(' ')).toBe('39.98 45.45 4.55 100.00 0.00 0.00');
});

it('bars stand on a logarithmic axis that ends at a power of ten', () => {
  const axisFor = (vus: number) => yAxisMax(frequencyBins([]).map((bin) => ({ ...bin, vus })));
  expect([0, 1, 1000, 6000].map(axisFor)).toEqual([10, 10, 1000, 10000]);
  expect([0, 1, 1000, 10000].map((count) => getLogHeight(count, 10000))).toEqual([0, 2, 75, 100]);
});
