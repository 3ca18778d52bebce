// The built portal in the worker's own browser, on the web door of a real service.
// Fill the service through `portal.people`; intercept only to delay or to fail an answer.
import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test as base, expect, type Page } from '@playwright/test';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { peopleOf, type Person } from '../backend/account/people.fixture.ts';
import { SIGN_IN_COOKIE } from '../backend/http/web-door.ts';
import { startBuiltBackend } from './backends.fixture.ts';
import { answerReloadQuestion } from './reload-question.fixture.ts';

export type Portal = Awaited<ReturnType<typeof startPortal>>;

/** `page` is still blank until `portal.goto`. */
export const test = base.extend<{ portal: Portal }>({
  viewport: { width: 1440, height: 960 },
  portal: async ({ page }, use) => {
    await using portal = await startPortal(page);
    await use(portal);
  },
});

/**
 * Also for plain Node programs that bring their own page. Use with `await using`.
 * With `screens.folder` as `desktopFolder`, it runs beside that desktop and shares its data.
 */
async function startPortal(ownPage: Page, desktopFolder?: string) {
  const folder = mkdtempSync(join(tmpdir(), 'mirevo-portal-'));
  const dataDir = join(desktopFolder ?? folder, 'data');
  const args = ['--mirevo.web=true', `--mirevo.paths.data-dir=${dataDir}`];
  const service = await startBuiltBackend(folder, {}, args);
  const { origin } = new URL(service.baseUrl);
  const people = await peopleOf(dataDir, origin);
  await answerReloadQuestion(ownPage);

  return {
    origin,
    dataDir,
    people,
    /** Gives the browser the person's cookie. It counts from the next `goto`. */
    signIn: ({ cookie }: Person, page = ownPage) =>
      page
        .context()
        .addCookies([{ name: SIGN_IN_COOKIE, value: cookie, domain: '127.0.0.1', path: BACKEND_BASE_PATH }]),
    async goto(path: string | URL, page = ownPage): Promise<void> {
      await page.goto(new URL(path, origin).href);
      await expect(page.locator('main > router-outlet + *')).toBeAttached();
    },
    async [Symbol.asyncDispose]() {
      people.close();
      await service.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
