import { type Page, test as base, type TestInfo } from '@playwright/test';
import { Application, PAGE_ORIGIN } from './launcher.fixture.ts';
import { WINDOWLESS_BROWSER } from './windowless-browser.fixture.ts';

async function lend(mirevo: Application, use: (mirevo: Application) => Promise<void>, info: TestInfo): Promise<void> {
  await use(mirevo);
  if (info.status !== info.expectedStatus) await info.attach('host output', { body: mirevo.output });
}

/**
 * `mirevo` is the application before its launch: write files, then `await mirevo.start({ files })`.
 * `page` is its main window after a plain start.
 */
export const test = base.extend<{ mirevo: Application }>({
  // Playwright reads a fixture's needs from this pattern, so there must be one.
  mirevo: async ({ playwright: _playwright }, use, info) => {
    await using mirevo = new Application(WINDOWLESS_BROWSER);
    await lend(mirevo, use, info);
  },
  page: async ({ mirevo }, use) => use(await mirevo.start()),
});

/**
 * For the tests of a `describe` that leave the application as it was: they share one launch, each with its page loaded
 * anew.
 */
export function testOfOneLaunch(): typeof test {
  let shared: Application | undefined;
  let mainWindow: Page | undefined;
  test.describe.configure({ mode: 'default' });
  test.afterAll(() => shared?.[Symbol.asyncDispose]());
  return test.extend({
    mirevo: ({ playwright: _playwright }, use, info) =>
      lend((shared ??= new Application(WINDOWLESS_BROWSER)), use, info),
    page: async ({ mirevo }, use) => {
      mirevo.desktop.forgetCalls();
      await mainWindow?.goto(PAGE_ORIGIN);
      await use((mainWindow ??= await mirevo.start()));
    },
  });
}
