// Loaded into the host before its own code. Its query swaps time limits: "?15000=500" ends every wait of 15 s early.
const swaps = new URL(import.meta.url).searchParams;
const swapped = (ms = 0) => Number(swaps.get(String(ms)) ?? ms);

const startTimer = setTimeout;
const startSignal = AbortSignal.timeout.bind(AbortSignal);

Object.assign(globalThis, {
  setTimeout: (action: (...args: unknown[]) => void, ms?: number, ...args: unknown[]) =>
    startTimer(action, swapped(ms), ...args),
});
AbortSignal.timeout = (ms) => startSignal(swapped(ms));
