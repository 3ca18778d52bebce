/*
 * Maps counts to heights on a linear or logarithmic axis that reaches at least 10, and places its
 * ticks with the same `yOf` that it returns for the values.
 */
import { AXIS_MARGIN } from './signal-bars';

const LEAST_TOP = 10;
const LOG_TICK_LABELS = ['1', '10', '100', '1k', '10k', '100k'];

/** The axis of a track of counts, in pixels within the track. */
export function lollypopAxis(values: readonly number[], trackHeight: number, isLogarithmic: boolean) {
  const bottomY = trackHeight - AXIS_MARGIN;
  const highest = values.reduce((most, value) => Math.max(most, value), LEAST_TOP);
  // The added 1 leaves room above a power of ten: 100 gives ceil(2.004) = 3 decades, so its tick
  // sits at two thirds of the height.
  const decades = Math.ceil(Math.log10(highest + 1));
  const shareOf = (value: number) => Math.max(0, isLogarithmic ? Math.log10(value) / decades : value / highest);
  // 0 has no logarithm, so it is put on the baseline before `shareOf` is asked.
  const yOf = (value: number) => bottomY - (value > 0 ? shareOf(value) : 0) * (bottomY - AXIS_MARGIN);

  const ticks = isLogarithmic
    ? LOG_TICK_LABELS.slice(0, decades + 1).map((label, power) => ({ label, y: yOf(10 ** power) }))
    : [1, 2, 3, 4]
        .map((quarters) => Math.round((quarters * highest) / 4))
        .map((value) => ({ label: `${value}`, y: yOf(value) }));
  return { bottomY, yOf, ticks };
}
