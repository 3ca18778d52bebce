/*
 * Supplies sample genes whose coverage at every depth is derived from a single percentage, the one
 * at 20x. Transcript, coding sequence and each exon bring their own such number, which is spread
 * over the thresholds by fixed differences.
 */
import type { CoverageGene, DepthMap } from '../../genome/coverage/coverage-file';

/**
 * Pairs by position with the differences below: 20 and its difference of 0 are both fourth. A
 * depth added without a difference would repeat the 20x value.
 */
export const THRESHOLDS = [1, 5, 10, 20, 30, 50, 100, 200, 500, 1000] as const;

/** How much more or less is covered at each depth than at 20x. */
const DIFFERENCES = [15, 10, 5, 0, -2, -5, -15, -30, -50, -80] as const;

/** Rounded once, here: 99.9 - 80 is a little more than the 19.9 that the row shows and the filter asks for. */
export function coverageAround(at20x: number): DepthMap {
  return Object.fromEntries(
    THRESHOLDS.map((depth, index) => {
      // Keeps the sum within 0 and 100: from 60 at 20x, 1000x would come to -20 and becomes 0,
      // while 1x gives 75.
      const percent = Math.min(100, Math.max(0, at20x + (DIFFERENCES[index] ?? 0)));
      return [depth, Math.round(percent * 10) / 10];
    }),
  );
}

/**
 * Exons are numbered from 1 in the order given, and their ids start again at e1 for each gene, so
 * an exon id is unique only within its gene.
 */
function gene(
  symbol: string,
  transcript: string,
  [transcriptAt20x, cdsAt20x]: [number, number],
  chromosome: string,
  exons: [start: number, end: number, at20x: number][],
): CoverageGene {
  return {
    id: symbol,
    symbol,
    transcript,
    transcriptCoverage: coverageAround(transcriptAt20x),
    cdsCoverage: coverageAround(cdsAt20x),
    exons: exons.map(([start, end, at20x], index) => ({
      id: `e${index + 1}`,
      number: index + 1,
      chromosome,
      start,
      end,
      coverage: coverageAround(at20x),
    })),
  };
}

export const COVERAGE_GENES: readonly CoverageGene[] = [
  gene('BRCA1', 'NM_007294.4', [100, 100], 'chr17', [
    [43125270, 43125483, 100],
    [43124016, 43124115, 100],
    [43106455, 43106508, 99.8],
  ]),
  gene('BRCA2', 'NM_000059.4', [98.5, 96.2], 'chr13', [
    [32315474, 32315667, 100],
    [32316422, 32316527, 95.4],
    [32325062, 32325184, 82.1],
  ]),
  gene('TP53', 'NM_000546.6', [100, 100], 'chr17', [
    [7687377, 7687550, 100],
    [7676521, 7676622, 100],
  ]),
  gene('EGFR', 'NM_005228.5', [85.2, 88], 'chr7', [
    [55086714, 55086881, 85.2],
    [55152599, 55152740, 90],
  ]),
  gene('PTEN', 'NM_000314.8', [100, 99.9], 'chr10', [
    [87863113, 87863167, 100],
    [87893922, 87894107, 99.9],
  ]),
];
