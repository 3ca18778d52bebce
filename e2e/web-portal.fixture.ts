/*
 * Serves the built web app to a page through request interception, with no web server, and answers
 * its cloud calls from functions that the test supplies.
 */
import { statSync } from 'node:fs';
import { join } from 'node:path';
import type { Page, Route } from '@playwright/test';

const ORIGIN = 'http://portal.localhost';
const FOLDER = join(import.meta.dirname, '../dist/web');

export type CloudAnswer = Parameters<Route['fulfill']>[0] | 'unreachable';

/** Opens the web portal in a plain browser, against a cloud that knows only the given paths. */
export async function openPortal(
  page: Page,
  address: string,
  cloud: Record<string, (url: URL) => CloudAnswer> = {},
): Promise<void> {
  await page.route(`${ORIGIN}/**`, (route) => {
    const file = join(FOLDER, new URL(route.request().url()).pathname);
    // A path without a file of its own gets index.html, so addresses handled inside the app open
    // too.
    return route.fulfill({
      path: statSync(file, { throwIfNoEntry: false })?.isFile() ? file : join(FOLDER, 'index.html'),
    });
  });
  // Playwright tries the route added last first, so this one must come after the wider pattern to
  // win for cloud paths.
  await page.route(`${ORIGIN}/cloud/**`, (route) => {
    const url = new URL(route.request().url());
    const answer = cloud[url.pathname.replace('/cloud', '')]?.(url) ?? { status: 404, json: {} };
    return answer === 'unreachable' ? route.abort() : route.fulfill(answer);
  });
  await page.goto(ORIGIN + address);
}
