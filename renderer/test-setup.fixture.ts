import { afterAll, vi } from 'vitest';

// Screens load tooltips and gene lists on the side; a load that outlives its test file would fail the run.
afterAll(() => vi.dynamicImportSettled());
