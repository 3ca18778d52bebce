import { availableParallelism } from 'node:os';
import { WINDOWLESS_BROWSER } from './e2e/windowless-browser.fixture.ts';
import { defineConfig } from '@playwright/test';

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.e2e.ts',
  globalSetup: './e2e/build.fixture.ts',
  fullyParallel: true,
  // A test keeps about two cores busy.
  workers: Math.min(Math.max(Math.floor(availableParallelism() / 2), 2), 6),
  retries: 0,
  forbidOnly: true,
  reporter: 'list',
  use: {
    launchOptions: { executablePath: WINDOWLESS_BROWSER.program, args: WINDOWLESS_BROWSER.flags },
    // A worker's tests share a context, emptied between them, which spares each a new process.
    reuseContext: true,
  },
  // Generous, for a busy machine: every test starts a browser, the host and the backend.
  timeout: 90_000,
  expect: { timeout: 15_000, toPass: { timeout: 30_000 } },
});
