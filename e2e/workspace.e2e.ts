/*
 * Tests how the workspace, its tabs and its tables behave across page turns, splits, reloads,
 * repeated opening and refused requests. Each test writes a random VCF and keeps the list of
 * variants it contains, so a table can be recognised by the position in its first row. What was
 * stored is read from the backend, beside the page. Refusals come from intercepting the page's
 * requests, so they are set up before the action that should fail.
 */
import { randomInt } from 'node:crypto';
import { dirname } from 'node:path';
import { expect, type Locator, type Page } from '@playwright/test';
import type { Workspace } from '#shared/workspace';
import { randomVariants, randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { type Screens, test } from './screens.fixture.ts';

const REFUSAL = { status: 500, json: { detail: 'The disk is full.' } };

function patientFile(screens: Screens, path: string, records = 600) {
  // Both generators get the same options, seed included, so the returned variants are those in the
  // file. The seed is drawn anew at each call, so two files aren't expected to agree.
  const options = { records, seed: randomInt(1e6), csq: true };
  return { path: screens.writeFile(path, randomVcf(options)), variants: randomVariants(options) };
}

const rows = (within: Page | Locator) => within.locator('app-grid-row');
const firstPosition = (within: Page | Locator) => rows(within).first().locator('[data-column=pos]');
const tab = (within: Page | Locator, name: string) => within.getByRole('tab', { name, exact: true });
const workspaceIdOf = (page: Page) => new URL(page.url()).pathname.split('/')[2];

async function expectFirstRow(within: Page | Locator, variant: { pos: number } | undefined) {
  // Polls, as the rows of the former page may still show. Only the digits are compared, so 1,234
  // reads as 1234; a missing variant becomes "undefined" and can't match.
  await expect
    .poll(async () => (await firstPosition(within).innerText()).replace(/\D/g, ''))
    .toBe(String(variant?.pos));
}

async function storedPositions(screens: Screens, workspaceId: string | undefined) {
  const stored = await screens.backend.get<Workspace>(`/api-x/v1/workspace/${workspaceId}`);
  // Removed variants can stay in the stored list with a mark, so they have to be filtered out
  // here.
  return (stored.variants ?? [])
    .filter((variant) => !variant.isRemoved)
    .map((variant) => variant.variantSnapshot?.start);
}

async function addFirstRow(page: Page, comment = '') {
  await rows(page).first().getByTitle('Include in the workspace').click();
  await page.getByLabel('Comment (Optional)').fill(comment);
  await page.getByRole('button', { name: 'Add', exact: true }).click();
}

async function bulk(page: Page, command: string) {
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: command }).click();
}

test('a table keeps its filter and page through tabs and splits, and its tab is back after a reload', async ({
  page,
  screens,
}) => {
  const { path, variants } = patientFile(screens, 'anna.vcf');
  await screens.open(path);
  await expectFirstRow(page, variants[0]);

  const matches = variants.filter(({ qual }) => qual !== null && qual > 500);
  await page.getByPlaceholder('Type filters').fill('qual > 500');
  await page.keyboard.press('Enter');
  await expectFirstRow(page, matches[0]);
  await page.getByRole('button', { name: 'Next page' }).click();
  // Index 100 is the first row of the second page, so a page holds 100 rows. The same row is
  // expected after each move of the tab below.
  await expectFirstRow(page, matches[100]);

  await page.getByRole('button', { name: 'QC' }).click();
  await expect(rows(page)).toHaveCount(0);
  await tab(page, 'anna.vcf').click();
  await expectFirstRow(page, matches[100]);

  const groups = page.locator('app-tab-group');
  await page.getByTitle('Split Right').click();
  await expectFirstRow(groups.nth(1), matches[100]);
  await tab(page, 'anna.vcf').dragTo(groups.first().getByRole('tablist', { name: 'Open editors' }));
  await expect(groups).toHaveCount(1);
  await expectFirstRow(page, matches[100]);

  await page.reload();
  await expect(page.getByRole('tablist', { name: 'Open editors' }).getByRole('tab')).toHaveText([/anna\.vcf/]);
  // The reload brings back the tab but not its filter or page, so the file's first row leads
  // again.
  await expectFirstRow(page, variants[0]);
});

test('nothing of one patient shows, and nothing is written, while the next is slow or fails to load', async ({
  page,
  screens,
}) => {
  const anna = patientFile(screens, 'anna.vcf', 20);
  await screens.open(anna.path);
  await addFirstRow(page);
  const annasWorkspace = workspaceIdOf(page);
  await expect.poll(() => storedPositions(screens, annasWorkspace)).toEqual([anna.variants[0]?.pos]);
  await firstPosition(page).click();
  await page.getByRole('button', { name: 'Show Details' }).click();
  const details = page.locator('app-variants-table-right-panel');
  await details.getByRole('tab', { name: 'Properties' }).click();
  await expect(details).toContainText('MTHFR');

  const writes: string[] = [];
  const release = Promise.withResolvers<void>();
  const asked = Promise.withResolvers<void>();
  // The page's workspace requests wait here and are then refused. The first one settles asked, and
  // writes are recorded before the wait, so one that is still pending counts too.
  await page.route('**/api-x/v1/workspace/**', async (route) => {
    if (route.request().method() !== 'GET') writes.push(route.request().url());
    asked.resolve();
    await release.promise;
    await route.fulfill(REFUSAL);
  });
  const expectNothingOfAnna = async () => {
    await expect(page.getByText('No notebook selected')).toBeVisible();
    await expect(page.locator('body')).not.toContainText(/anna|MTHFR|Workspace VOIs/);
  };

  await screens.open(dirname(patientFile(screens, 'bert/bert.vcf', 20).path));
  // Without this wait the check could run before the next workspace has even been asked for, and
  // would prove nothing about a slow load.
  await asked.promise;
  await expectNothingOfAnna();
  release.resolve();
  await expect(page.locator('.toast-error')).toBeVisible();
  await expectNothingOfAnna();

  expect(writes).toEqual([]);
  // These reads go from the test to the backend and not through the page, so the refusals above
  // don't touch them.
  expect(await storedPositions(screens, workspaceIdOf(page))).toEqual([]);
  expect(await storedPositions(screens, annasWorkspace)).toHaveLength(1);
});

test('a file opens with its rows although presets, settings and the session all fail', async ({ page, screens }) => {
  // Holds paths, so a repeated request counts once. The final size of 4 proves that four different
  // paths were asked for and refused.
  const refused = new Set<string>();
  await page.route(/\/api-x\/(me|sql-queries|selected-columns|v1\/user-settings)\b/, (route) => {
    refused.add(new URL(route.request().url()).pathname);
    return route.fulfill(REFUSAL);
  });
  await screens.goto('/');

  const { path, variants } = patientFile(screens, 'anna.vcf', 20);
  // The answer has to be ready before the click that opens the file dialog.
  screens.answerDialogs(path);
  await page
    .getByRole('button', { name: /Open.*file/i })
    .first()
    .click();
  await expectFirstRow(page, variants[0]);
  expect(refused.size).toBe(4);
});

test('what could not be loaded never reads as none, and can be asked for again', async ({ page, screens }) => {
  const loads = /\/(recent-files|columns|stats|header|body-preview|sql-queries|selected-columns|by-sample)\b/;
  await page.route(loads, (route) => route.fulfill(REFUSAL));
  await screens.goto('/');
  await expect(page.getByRole('alert')).toContainText('The recent files could not be loaded.The disk is full.');

  await screens.open(patientFile(screens, 'anna.vcf', 20).path);
  await expect(page.locator('app-data-grid').getByRole('alert')).toContainText('The disk is full.');
  await page.getByRole('button', { name: 'Show filters' }).click();
  for (const [panel, text] of Object.entries({ 'View Presets': 'views', 'Filter Presets': 'filters' })) {
    await page.getByRole('button', { name: panel }).click();
    await expect(page.getByText(`The saved ${text} could not be loaded.`)).toBeVisible();
  }
  await page.locator('app-notebook-switcher').getByRole('button').click();
  await expect(page.getByRole('menu')).toContainText('The list of notebooks could not be loaded.');
  await page.keyboard.press('Escape');

  const editor = page.getByRole('tabpanel');
  const failures = {
    Statistics: 'The statistics could not be loaded.',
    Header: 'Header is not available.',
    'Raw body': 'The lines could not be loaded.',
  };
  // Raw body comes last, so its view is the one on screen when the refusals are lifted and "Try
  // again" is pressed.
  for (const [label, text] of Object.entries(failures)) {
    await editor.getByLabel('View', { exact: true }).selectOption({ label });
    await expect(editor.getByRole('alert')).toContainText(new RegExp(`${text}.*The disk is full.`));
  }
  await page.unroute(loads);
  await editor.getByRole('button', { name: 'Try again' }).click();
  await expect(editor.getByText('20 lines')).toBeVisible();
});

test('rows ticked on different pages are added once and removed, and a refusal names its rows', async ({
  page,
  screens,
}) => {
  const { path, variants } = patientFile(screens, 'anna.vcf');
  await screens.open(path);
  const stored = () => storedPositions(screens, workspaceIdOf(page));
  const tickFirstOfTwoPages = async () => {
    // Each page turn waits for its first row before the next tick; otherwise the tick could land
    // on a row of the page being left.
    await expectFirstRow(page, variants[0]);
    await rows(page).first().getByRole('checkbox').click();
    await page.getByRole('button', { name: 'Next page' }).click();
    await expectFirstRow(page, variants[100]);
    await rows(page).first().getByRole('checkbox').click();
    await page.getByRole('button', { name: 'Previous page' }).click();
    await expectFirstRow(page, variants[0]);
  };

  await page.route('**/variants', (route) => route.fulfill(REFUSAL), { times: 1 });
  await addFirstRow(page, 'Ask the parents.');
  const refusedAdd = page.locator('.toast-error');
  await expect(refusedAdd).toContainText(/1 variant was not added.*Ask the parents\..*The disk is full/s);
  await refusedAdd.getByRole('button').click();
  await expect(refusedAdd).toHaveCount(0);

  // The first row is added alone and then ticked as well, so the bulk add meets a variant that is
  // already there and must store it once.
  await addFirstRow(page);
  await tickFirstOfTwoPages();
  await bulk(page, 'Add to Workspace');
  await expect.poll(stored).toEqual([variants[0]?.pos, variants[100]?.pos]);

  // The single refusal hits the first variant's removal while the other succeeds, which is why one
  // position remains and the message names it.
  await page.route('**/variants/*', (route) => route.fulfill(REFUSAL), { times: 1 });
  await tickFirstOfTwoPages();
  await bulk(page, 'Remove from Workspace');
  await expect(page.locator('.toast-error')).toContainText(
    new RegExp(`1 variant was not removed.*chr1:${variants[0]?.pos}-.*The disk is full`, 's'),
  );
  expect(await stored()).toEqual([variants[0]?.pos]);
  await expect(page.getByRole('img', { name: 'In workspace', exact: true })).toHaveCount(1);
});

test('a file that is opened again keeps its tab as it is, unless the file has changed', async ({ page, screens }) => {
  const { path, variants } = patientFile(screens, 'anna.vcf');
  await screens.open(path);
  const table = new DataTable(page);
  await table.waitForWholeFile();
  await table.nextPage();

  // Opening the same path again leads to a DELETE request. The listener is set up first, and the
  // table is judged only once the answer is in, so a late change can't slip past.
  const released = page.waitForResponse((response) => response.request().method() === 'DELETE');
  await screens.open(path);
  await released;
  await expectFirstRow(page, variants[100]);

  // Overwrites the file at the same path with 20 new records, so the page kept above must now give
  // way to the new contents, in the same tab.
  const rewritten = patientFile(screens, 'anna.vcf', 20);
  await screens.open(path);
  await expect(table.range).toHaveText(`1 - ${rewritten.variants.length} of ${rewritten.variants.length}`);
  await expectFirstRow(page, rewritten.variants[0]);
  await expect(tab(page, 'anna.vcf')).toHaveCount(1);
});

test('after the cache is cleared, closing the tab lets the file open again, even past a reload', async ({
  page,
  screens,
}) => {
  const { path, variants } = patientFile(screens, 'anna.vcf', 20);
  await screens.open(path);
  await expectFirstRow(page, variants[0]);
  await screens.backend.ask('DELETE', '/api-x/v1/desktop/cache');
  // The reload makes the tab ask again for data that the backend has just dropped.
  await page.reload();
  await expect(page.getByRole('tabpanel')).toContainText('The cache was cleared. Close this tab');

  // The Delete key closes the tab, and waiting for the DELETE response lets the backend finish
  // before the file is opened anew.
  const released = page.waitForResponse((response) => response.request().method() === 'DELETE');
  await tab(page, 'anna.vcf').press('Delete');
  await released;
  await page.getByRole('button', { name: 'Analysis', exact: true }).click();
  await page.getByRole('button', { name: 'anna.vcf' }).click();
  await expectFirstRow(page, variants[0]);
});
