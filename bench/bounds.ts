export type Bound = [what: string, value: number, limit: number];

/** Prints each figure beside its limit, and fails the run when one is above it or could not be measured. */
export function holdBounds(bounds: Bound[]): void {
  for (const [what, value, limit] of bounds) {
    console.log(`${value <= limit ? 'ok    ' : 'MISSED'} ${what}: ${Number(value.toFixed(2))} (at most ${limit})`);
    if (!(value <= limit)) process.exitCode = 1;
  }
}
