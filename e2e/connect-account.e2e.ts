/*
 * Takes one desktop session through connecting an account, signing out, cancelling a request and
 * losing the API key, and checks along the way which saved filters are listed. Two pages run side
 * by side: the desktop application, and `portal`, where the account is signed in and requests are
 * approved. The address shown in the desktop's dialog joins the two. The steps build on each
 * other: `before` is saved without an account and `after` with one, and the later checks rely on
 * both.
 */
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { peopleOf } from '../backend/account/people.fixture.ts';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { docxParagraphs, docxTemplate, templateUpload } from '../backend/reports/docx-template.fixture.ts';
import { test } from './application.fixture.ts';
import { PAGE_ORIGIN } from './launcher.fixture.ts';
import { signIn, signUp } from './sign-in.fixture.ts';

const EMAIL = 'grace@clinic.example';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

const goHome = (page: Page) => page.getByRole('link', { name: 'Mirevo' }).click();

/**
 * Returns only when the new filter is listed, so that a caller can leave the page without cutting
 * off the save.
 */
async function saveFilter(page: Page, name: string): Promise<void> {
  await page.goto(`${PAGE_ORIGIN}/saved-sql-query`);
  await expect(button(page, 'Account menu')).toBeVisible();
  await button(page, 'Create New Query').click();
  await page.getByLabel('Name', { exact: true }).fill(name);
  await page.getByLabel('Conditions').fill('qual > 30');
  await button(page, 'Create').click();
  await expect(page.getByRole('cell', { name })).toBeVisible();
}

/**
 * Builds the address from the page's current origin, so the same check serves the desktop and the
 * portal. The count rules out extra filters, which looking up each name would not.
 */
async function expectFilters(page: Page, names: string[]): Promise<void> {
  await page.goto(new URL('/saved-sql-query', page.url()).href);
  await expect(page.locator('td.wrap-anywhere')).toHaveCount(names.length);
  for (const name of names) await expect(page.getByRole('cell', { name })).toBeVisible();
}

async function expectFilledReport(page: Page, workspaceUrl: string): Promise<void> {
  await page.goto(`${workspaceUrl}/report`);
  await button(page, 'DOCX').click();
  // The wait starts before the click, or a quick download could be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, 'Download DOCX').click()]);
  expect(docxParagraphs(readFileSync(await download.path()))).toEqual(['Report on proband']);
}

/** Returns the address at which the request is to be approved. */
async function askToConnect(page: Page): Promise<string> {
  await button(page, 'Account menu').click();
  await page.getByRole('menuitem', { name: 'Connect account' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Connect account' }).click();
  return page
    .getByRole('dialog')
    .getByRole('link', { name: /user_code/ })
    .innerText();
}

/**
 * The portal must be signed in already. Nothing is clicked on the desktop: its dialog has to close
 * by itself once the request is approved.
 */
async function approve(portal: Page, address: string, desktop: Page): Promise<void> {
  await portal.goto(address);
  await button(portal, 'Connect').click();
  await expect(portal.getByText('Device connected.')).toBeVisible();
  await expect(desktop.getByRole('dialog')).toBeHidden();
  await expect(button(desktop, 'Account menu')).toHaveText('G');
}

test('a fresh desktop connects an account without any cloud, and loses nothing on the way there or back', async ({
  mirevo,
  browser,
}) => {
  test.slow();
  await using portal = await browser.newPage();
  portal.setDefaultTimeout(30_000);
  let page = await mirevo.start({ files: [mirevo.writeFile('proband.vcf', randomVcf({ records: 3 }))] });
  await page.waitForURL('**/vcf/**');
  // Cuts the address from `/vcf/` on, which leaves that of the workspace.
  const workspaceUrl = page.url().replace(/\/vcf\/.*/, '');
  await fetch(`${mirevo.apiBaseUrl}/api-x/v1/managed-files`, {
    method: 'POST',
    headers: { [DESKTOP_TOKEN_HEADER]: mirevo.token },
    body: templateUpload(docxTemplate(['Report on {sampleName}']), 'laboratory.docx'),
  });
  await saveFilter(page, 'before');
  await expectFilledReport(page, workspaceUrl);

  await goHome(page);
  // A function, because `page` is replaced at the restart and a locator stays bound to the page
  // that made it.
  const connectBox = () => page.getByRole('heading', { name: /^Connect your .* account$/ });
  await expect(connectBox()).toBeVisible();
  const address = await askToConnect(page);
  await page.getByRole('dialog').getByRole('link').click();
  // The link must hand the dialog's address to the system's opener, exactly once. The portal then
  // visits it in place of a real browser.
  await expect.poll(() => mirevo.desktop.calls('xdg-open')).toEqual([[address]]);
  await portal.goto(address);
  await portal.getByRole('link', { name: 'Sign in, then come back to this page' }).click();
  await signUp(portal, EMAIL);
  const [records = ''] = globSync('.*/**/records.sqlite', { cwd: mirevo.folder });
  const people = await peopleOf(join(mirevo.folder, dirname(records)), new URL(address).origin);
  await portal.goto(people.linkMailedTo(EMAIL).href);
  people.close();
  await expect(portal.getByText('Thank you for confirming')).toBeVisible();
  await portal.getByRole('link', { name: 'Sign In' }).click();
  await signIn(portal, 'grace');
  await approve(portal, address, page);
  await expect(connectBox()).toBeHidden();

  // The workspace and the template date from before the connection and must still work with it.
  await expectFilledReport(page, workspaceUrl);
  await saveFilter(page, 'after');
  // `before` stays on the desktop: connecting does not copy it into the account.
  await expectFilters(portal, ['after']);

  page = await mirevo.restart();
  await expectFilters(page, ['before', 'after']);
  await button(page, 'Account menu').click();
  // Signing out loads the page again. Going elsewhere before that load could collide with it.
  await Promise.all([page.waitForEvent('load'), page.getByRole('menuitem', { name: 'Sign out' }).click()]);
  await expectFilters(page, ['before']);

  await goHome(page);
  // The portal has the request open before the desktop cancels it, so its Connect button is out of
  // date when clicked below.
  await portal.goto(await askToConnect(page));
  await expect(button(portal, 'Connect')).toBeVisible();
  // Waits for the answer to the cancellation, or the portal could still connect first.
  await Promise.all([
    page.waitForResponse((response) => response.url().endsWith('/cancel') && response.request().method() === 'POST'),
    page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click(),
  ]);
  await button(portal, 'Connect').click();
  await expect(portal.getByText('This code is invalid or has expired.')).toBeVisible();

  await page.goto(PAGE_ORIGIN);
  await approve(portal, await askToConnect(page), page);
  await portal.goto(new URL('/settings/api-keys', portal.url()).href);
  await button(portal, 'Delete API key').click();
  await button(portal, 'Confirm').click();
  await expect(portal.getByText('No API keys yet.')).toBeVisible();
  // Plays the user's return to the desktop window, after which it must notice that the key is
  // gone.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await expect(connectBox()).toBeVisible();
  await expectFilters(page, ['before']);
});
