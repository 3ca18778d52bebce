/*
 * Estimates a score's percentile by drawing a straight line between the two known quantiles around
 * it. Unknown quantiles are skipped, scores beyond the outermost known ones get the percentile of
 * that end, and with fewer than two known the answer is undefined.
 */
import type { MavedbScoreDistribution } from '#shared/variant-record';

/** The share of an assay's variants that score lower, in percent, between the quantiles that are known. */
export function scorePercentile(distribution: MavedbScoreDistribution, score: number): number | undefined {
  const { min, p01, p05, p25, median, p75, p95, p99, max } = distribution;
  // Object.entries returns whole-number keys in ascending order, so the anchors below run from the
  // lowest percentile to the highest.
  const quantiles = { 0: min, 1: p01, 5: p05, 25: p25, 50: median, 75: p75, 95: p95, 99: p99, 100: max };
  const anchors = Object.entries(quantiles).flatMap(([percentile, value]) =>
    value == null ? [] : { value, percentile: Number(percentile) },
  );
  const [first, last] = [anchors[0], anchors.at(-1)];
  // Both are the same object when just one quantile is known, which gives no line to place the
  // score on.
  if (!first || !last || first === last) return undefined;
  if (score <= first.value) return first.percentile;
  if (score >= last.value) return last.percentile;

  // The score now lies strictly between the first and last value, so a match exists and is not the
  // first anchor. That keeps index - 1 from being negative.
  const index = anchors.findIndex(({ value }) => value >= score);
  const [lower = first, upper = last] = anchors.slice(index - 1);
  // The lower value is below the score and the upper is not, so the divisor is above zero even
  // where neighbouring quantiles are equal. Between 0 at the minimum and 1 at the median, 0.5
  // gives a share of 0.5 and thus the 25th percentile.
  const share = (score - lower.value) / (upper.value - lower.value);
  return lower.percentile + share * (upper.percentile - lower.percentile);
}
