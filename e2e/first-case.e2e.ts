/*
 * Walks through a whole case in one test, from opening the example file to the finished report and
 * its history. The steps build on each other: two variants go into the notebook, but only SCN1A
 * goes into the report, so that the document can be checked for what it holds and for what it
 * leaves out. The template for the document is fetched from the application and uploaded again on
 * the way.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { DataTable } from './data-table.fixture.ts';
import { button, downloadBy, reportDocx, triageRows } from './notebook.fixture.ts';
import { test } from './screens.fixture.ts';

/** What newcomers are told to begin with. */
const brought = (file: string) => join(import.meta.dirname, '../docs', file);

const link = (page: Page, name: string) => page.getByRole('link', { name, exact: true });

test('a first case leads from the file to the signed report by buttons and links alone', async ({ page, screens }) => {
  await screens.goto('/');
  // The answer has to be in place before the click that opens the file dialog.
  screens.answerDialogs(brought('example-family.vcf'));
  await page
    .getByRole('button', { name: /Open.*file/i })
    .first()
    .click();
  const table = new DataTable(page);
  await table.waitForWholeFile();

  await page.getByPlaceholder('Type filters').fill('impact = HIGH');
  // Waits for the filtered rows, so that the genes below are not picked from a table about to be
  // replaced.
  await table.reloadedBy(() => page.keyboard.press('Enter'));
  for (const gene of ['SCN1A', 'GJB2']) {
    await table.rows.filter({ hasText: gene }).getByTitle('Include in the workspace').click();
    await button(page, 'Add').click();
  }
  await expect(page.getByText('Workspace VOIs: 2')).toBeVisible();
  await link(page, 'Report').click();
  // Including a variant in the notebook does not yet put it into the report.
  await expect(page.getByText('2 variants in the notebook, none of them in the report yet.')).toBeVisible();

  await page.getByText('Workspace VOIs: 2').click();
  const dravet = triageRows(page).filter({ hasText: 'SCN1A' });
  await dravet.getByTitle('Add to report').click();
  await dravet.click();
  await button(page, 'T1').click();
  // The headings are compared in order: SCN1A now has its tier, and GJB2 is left under
  // 'Unassigned'.
  await expect(page.locator('app-tier-heading')).toContainText(['Tier 1', 'Unassigned']);

  await link(page, 'Report').click();
  await button(page, 'Edit Summary').click();
  await page.getByRole('textbox').fill('Dravet syndrome');
  await button(page, 'Save Summary').click();
  await expect(page.getByText('Global summary saved')).toBeVisible();
  await button(page, 'DOCX').click();
  await link(page, 'Upload one in Settings').click();
  const example = readFileSync(await (await downloadBy(page, 'Download an example template')).path());
  // Listening starts before the click, because the event could otherwise pass unnoticed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'Upload').click()]);
  await chooser.setFiles({ name: 'report-template.docx', mimeType: 'application/octet-stream', buffer: example });
  await expect(page.getByRole('cell', { name: 'report-template.docx' })).toBeVisible();

  await link(page, 'Back to the report').click();
  await page.getByLabel('Status:').selectOption('FINAL');
  await expect(page.getByText('Locked')).toBeVisible();
  const docx = await reportDocx(page);
  // The report contains more texts than these, so only their presence is required.
  expect(docx).toEqual(expect.arrayContaining(['Patient: example-family', 'Dravet syndrome']));
  expect(docx.join()).toContain('p.Arg222Ter');
  // GJB2 is in the notebook but was never added to the report, so its name must not appear.
  expect(docx.join()).not.toContain('GJB2');

  await link(page, 'History').click();
  await expect(page.getByText('Report Variant Added: SCN1A')).toBeVisible();
  await link(page, 'Samples').click();
  await expect(link(page, 'example-family')).toBeVisible();
});
