/*
 * Follows one case through the whole portal: sign-up, upload, filtering, workspace, export and
 * report. Each step needs what the one before it left on the server or on screen, so the order
 * cannot change. At the end a second user opens the same address and asks the API for analyses,
 * and must get nothing.
 */
import { readFileSync } from 'node:fs';
import { expect } from '@playwright/test';
import { listAnalyses } from '#shared/api/samples';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { docxTemplate } from '../backend/reports/docx-template.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { button, reportDocx, triageRows } from './notebook.fixture.ts';
import { test } from './portal.fixture.ts';
import { signIn, signUp } from './sign-in.fixture.ts';

const EMAIL = 'Ada.Byron@clinic.example';

test('a new user submits a VCF, keeps a variant and signs its report, and nobody else sees any of it', async ({
  page,
  portal,
  browser,
}) => {
  test.slow();
  await portal.goto('/login');
  await signUp(page, EMAIL);
  // Signing in comes after the mailed link was opened, since the account has to confirm its
  // address first.
  await portal.goto(portal.people.linkMailedTo(EMAIL));
  await expect(page.getByText('Thank you for confirming your email address.')).toBeVisible();
  await portal.goto('/login');
  await signIn(page, EMAIL);

  // Evens out the random genotypes: a call such as 1|1: becomes 0/1:, so each matching sample
  // column is heterozygous whatever was drawn.
  const vcf = randomVcf({ records: 6, csq: true, gaps: 0, multiAllelic: 0 }).replace(/\t\d[/|]\d:/g, '\t0/1:');
  await page.goto(`${portal.origin}/upload-sample-2`);
  await page.getByRole('button', { name: /^VCF File/ }).click();
  // The wait has to start before the click, or the event could pass unseen. The download and the
  // second chooser below follow the same pattern.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Browse Computer').click();
  await (await chooser).setFiles({ name: 'proband.vcf', mimeType: 'text/plain', buffer: Buffer.from(vcf) });
  await page.getByRole('button', { name: /^Submit Case/ }).click();
  await page.getByRole('button', { name: /^View Sample/ }).click();

  await button(page, '+ Create workspace').click();
  await page.getByText('New Workspace').click();
  await button(page, 'Save & Open').click();
  await button(page, 'Analysis').click();
  await page.getByText('proband.vcf').dblclick();
  const table = new DataTable(page);
  await table.waitForWholeFile();
  await expect(table.rows).toHaveCount(6);
  await page.getByPlaceholder('Type filters (e.g. gene=BRCA1)...').fill('gene=BRCA2');
  await table.reloadedBy(() => page.keyboard.press('Enter'));
  await expect(table.rows).toHaveCount(1);

  await page.getByRole('img', { name: 'Not in workspace' }).click();
  const popup = page.getByRole('dialog', { name: 'Add to Workspace' });
  await popup.getByRole('textbox').fill('Seen in the mother');
  await popup.getByRole('button', { name: 'Tier 2' }).click();
  await popup.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByRole('img', { name: 'In workspace', exact: true })).toBeVisible();
  await button(page, 'Export').click();
  await page.getByRole('menuitem', { name: 'Export all pages' }).click();
  const exported = page.waitForEvent('download');
  await button(page, 'CSV (.csv)').click();
  // Allows one header line and one line with BRCA2, then at most a final line break. A second
  // record would fail, so the export must have kept the filter although it was asked for all
  // pages.
  expect(readFileSync(await (await exported).path(), 'utf8')).toMatch(/^[^\n]+\n[^\n]*BRCA2[^\n]*\n?$/);

  await page.getByRole('tab', { name: 'Overview' }).click();
  await triageRows(page).getByTitle('Add to report').click();
  await button(page, 'Report').click();
  await button(page, 'DOCX').click();
  await page.getByRole('link', { name: 'Upload one in Settings' }).click();
  const templates = page.waitForEvent('filechooser');
  await button(page, 'Upload').first().click();
  // The loop tags stand in paragraphs of their own and leave none behind: one variant gives one
  // line after the sample's name, as expected below.
  const template = docxTemplate(['{sampleName}', '{#variants}', '{gene} {tier}', '{/variants}']);
  await (await templates).setFiles({ name: 'letter.docx', mimeType: 'x/y', buffer: Buffer.from(template) });
  await expect(page.getByRole('cell', { name: 'letter.docx' })).toBeVisible();
  // Back from the settings to the notebook, where the report now finds the uploaded template.
  await page.goBack();
  expect(await reportDocx(page)).toEqual(['Sample_proband', 'BRCA2 TIER_2']);

  await button(page, 'History').click();
  await expect(page.locator('app-discussion-entry')).toContainText(['Seen in the mother']);
  await button(page, 'Files').click();
  await expect(page.getByRole('row', { name: /proband\.vcf/ })).toBeVisible();

  const stranger = portal.people.user('eve');
  // A page made by the browser itself has its own context, so Eve's cookie does not replace that
  // of the first user, whose page stays signed in.
  await using elsewhere = await browser.newPage();
  await portal.signIn(stranger, elsewhere);
  // The address is that of the first user's notebook, so knowing it must not be enough to read it.
  await portal.goto(page.url(), elsewhere);
  await expect(elsewhere.getByText('The notebook was not found.')).toBeVisible();
  await expect(elsewhere.getByText('proband')).toHaveCount(0);
  expect((await stranger.call(listAnalyses)).analysis).toEqual([]);
});
