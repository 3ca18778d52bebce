/**
 * Prints a figure beside its bound, with two decimals for bounds below 10, and fails the run when
 * it is above. The timer also awaits promises.
 */
export function report(name: string, value: number, unit: string, bound: number, note = ''): void {
  const figure = `${value.toFixed(bound < 10 ? 2 : 0)} ${unit}`;
  console.log(
    `${name.padEnd(52)}${figure.padStart(10)}  (at most ${bound})  ${note}${value > bound ? '  MISSED' : ''}`,
  );
  if (value > bound) process.exitCode = 1;
}

export async function milliseconds(work: () => unknown): Promise<number> {
  const started = performance.now();
  await work();
  return performance.now() - started;
}
