import { availableParallelism } from 'node:os';
import { findChromium } from './shell/find-chromium.ts';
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
  // A worker's tests share a context, emptied between them: a new one costs as much as starting the backend, and
  // compiles the page's scripts again.
  use: { launchOptions: { executablePath: findChromium() }, reuseContext: true },
  // Generous, for a busy machine: every test starts a browser, the host and the backend.
  timeout: 90_000,
  expect: { timeout: 15_000, toPass: { timeout: 30_000 } },
});
