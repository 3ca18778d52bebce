import { test as base } from '@playwright/test';
import { Application } from './launcher.fixture.ts';
import { WINDOWLESS_BROWSER } from './windowless-browser.fixture.ts';

/**
 * `mirevo` is the application before its launch: write files, then `await mirevo.start({ files })`.
 * `page` is its main window after a plain start.
 */
export const test = base.extend<{ mirevo: Application }>({
  // Playwright reads a fixture's needs from this pattern, so there must be one.
  mirevo: async ({ playwright: _playwright }, use, testInfo) => {
    await using mirevo = new Application(WINDOWLESS_BROWSER);
    await use(mirevo);
    if (testInfo.status !== testInfo.expectedStatus) await testInfo.attach('host output', { body: mirevo.output });
  },
  page: async ({ mirevo }, use) => use(await mirevo.start()),
});
