import { afterAll, vi } from 'vitest';

// Generous, for a busy machine: the build and the backend's tests run beside these. A hook takes the limit that it finds.
vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });

// Screens load tooltips and gene lists on the side; a load that outlives its test file would fail the run.
afterAll(() => vi.dynamicImportSettled());

// jsdom's own frames stop for good in all later files of a worker, when one is asked for while the clock is a fake one.
globalThis.requestAnimationFrame = (callback) => Number(setTimeout(() => callback(performance.now()), 16));
globalThis.cancelAnimationFrame = (frame) => clearTimeout(frame);
