/** The note stands after the figure: what it was compared with, what is aimed at. */
export type Bound = [what: string, value: number, limit: number, note?: string];

/** Prints a figure beside its limit, and fails the run when it is above it or could not be measured. */
export function holdBound(...[what, value, limit, note = '']: Bound): void {
  const holds = value <= limit;
  console.log(`${holds ? 'ok    ' : 'MISSED'} ${what}: ${Number(value.toFixed(2))} (at most ${limit}) ${note}`);
  if (!holds) process.exitCode = 1;
}

export function holdBounds(bounds: Bound[]): void {
  for (const bound of bounds) holdBound(...bound);
}

export async function milliseconds(work: () => unknown): Promise<number> {
  const started = performance.now();
  await work();
  return performance.now() - started;
}

export function percentile(values: number[], share: number): number {
  return values.toSorted((a, b) => a - b)[Math.floor((values.length - 1) * share)] ?? NaN;
}
