/*
 * Prepares the numbers for a histogram of variants by allele frequency, with three bars per bin.
 * Rows are counted into bins, the largest bar sets the end of the count axis, and bar heights are
 * computed against that end. The threshold is the highest frequency among pathogenic and likely
 * pathogenic rows, and its place is measured in bins of equal width. Both axes are logarithmic, so
 * 0 is handled apart on each.
 */
import type { ClinvarGeneVariant } from '#shared/gene-page';

export interface ClinvarFrequencyBin {
  label: string;
  rangeStart: number;
  /** Not included. */
  rangeEnd: number;
  benign: number;
  vus: number;
  pathogenic: number;
}

/** Half a decade each, by their ends. */
const BINS = [
  ['< 0.00001', 0.00001],
  ['0.00001 - 0.00003', 0.00003162],
  ['0.00003 - 0.0001', 0.0001],
  ['0.0001 - 0.0003', 0.0003162],
  ['0.0003 - 0.001', 0.001],
  ['0.001 - 0.003', 0.003162],
  ['0.003 - 0.01', 0.01],
  ['0.01 - 0.03', 0.03162],
  ['0.03 - 0.1', 0.1],
  ['0.1 - 0.3', 0.3162],
  ['0.3 - 1.0', 1],
] as const;

/**
 * The names returned are also the counter fields of a bin, which lets frequencyBins use them as
 * keys.
 */
function barOf({ clinicalSignificanceGuessed: code }: ClinvarGeneVariant) {
  if (code === 'P' || code === 'LP') return 'pathogenic';
  if (code === 'B' || code === 'LB') return 'benign';
  return code === 'US' ? 'vus' : undefined;
}

export function frequencyBins(rows: readonly ClinvarGeneVariant[]): ClinvarFrequencyBin[] {
  const bins = BINS.map(([label, rangeEnd], index): ClinvarFrequencyBin => {
    // A bin starts where the one before it ends, which leaves no gaps. The labels are rounded:
    // 0.00031 still counts under "0.0001 - 0.0003", as that bin ends at 0.0003162.
    return { label, rangeStart: BINS[index - 1]?.[1] ?? 0, rangeEnd, benign: 0, vus: 0, pathogenic: 0 };
  });
  for (const row of rows) {
    const frequency = row.alleleFrequency ?? 0;
    // A frequency on a border belongs to the upper bin: 0.001 goes to "0.001 - 0.003". One that no
    // bin holds, such as 1, is skipped without a log entry.
    const bin = bins.find(({ rangeStart, rangeEnd }) => rangeStart <= frequency && frequency < rangeEnd);
    if (!bin) continue;
    const bar = barOf(row);
    if (bar) bin[bar]++;
    else console.log('Unknown classification for variant:', row);
  }
  return bins;
}

/** The highest known frequency of a variant that does harm. It may be 0. */
export function thresholdFreq(rows: readonly ClinvarGeneVariant[]): number | undefined {
  // A missing frequency becomes an empty list and vanishes, while a 0 is kept.
  const known = rows.flatMap((row) => (barOf(row) === 'pathogenic' ? (row.alleleFrequency ?? []) : []));
  return known.length > 0 ? known.reduce((a, b) => Math.max(a, b)) : undefined;
}

export function yAxisMax(bins: readonly ClinvarFrequencyBin[]): number {
  // The floor of 10 keeps the logarithm of the axis end at 1 or more, so getLogHeight does not
  // divide by 0. A largest count of 6000 gives an axis up to 10000.
  const largest = Math.max(10, ...bins.flatMap(({ benign, vus, pathogenic }) => [benign, vus, pathogenic]));
  return 10 ** Math.ceil(Math.log10(largest));
}

/** In percent of the plot. A count of 1, whose logarithm is 0, still shows. */
export function getLogHeight(count: number, axisMax: number): number {
  if (count <= 0) return 0;
  return count <= 1 ? 2 : (Math.log10(count) / Math.log10(axisMax)) * 100;
}

/** Where the logarithmic axis begins for a bin that starts at 0. */
const SMALLEST_FREQUENCY = 0.0000001;

export function thresholdPositionPercent(bins: readonly ClinvarFrequencyBin[], threshold?: number | null): number {
  if (threshold == null) return 0;
  // Unlike in the counting, the end is included here. A value on a border matches the lower bin at
  // its right edge, which is the same place as the left edge of the next.
  const index = bins.findIndex(({ rangeStart, rangeEnd }) => rangeStart <= threshold && threshold <= rangeEnd);
  const bin = bins[index];
  if (!bin) return threshold > (bins.at(-1)?.rangeEnd ?? Infinity) ? 100 : 0;
  const start = Math.log10(bin.rangeStart || SMALLEST_FREQUENCY);
  const fraction = (Math.log10(threshold) - start) / (Math.log10(bin.rangeEnd) - start);
  // The logarithm of 0 is -Infinity, and the lower limit of 0 puts such a threshold at the left
  // edge of the first bin.
  return ((index + Math.max(0, fraction)) * 100) / bins.length;
}
