// Histograms of carriers

/** A count for each bin: a list, or a text with "|" between them. */
export type CountSeries = string | readonly number[];

export function binCounts(series: CountSeries): readonly number[] {
  if (typeof series !== 'string') return series;
  return series
    .split('|')
    .map(Number)
    .filter((count) => !Number.isNaN(count));
}

export const ALLELE_BALANCE_BINS = 20;

/** Places and sizes are percentages of the plot. */
export function alleleBalance(data: CountSeries) {
  const counts = binCounts(data);
  const yMax = Math.ceil(Math.max(0, ...counts) * 1.1) || 10;
  const chartBars = counts
    .map((value, index) => ({
      index,
      value,
      heightPercentage: (value / yMax) * 100,
      widthPercentage: 4,
      leftPercentage: 5 * index + 0.5,
      rangeStart: (0.05 * index).toFixed(2),
      rangeEnd: (0.05 * (index + 1)).toFixed(2),
    }))
    .filter(({ value }) => value > 0);
  const carriers = chartBars.reduce((sum, { value }) => sum + value, 0);
  const weighted = chartBars.reduce((sum, { index, value }) => sum + (index + 0.5) * 0.05 * value, 0);
  const averageAlleleBalance = (carriers && weighted / carriers).toFixed(3);
  return { yMax, averageAlleleBalance, averageLinePosition: Number(averageAlleleBalance) * 100, chartBars };
}
