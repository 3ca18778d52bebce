/*
 * Saves a table layout as a named view, makes it the default for its table type, and checks that a
 * different file opened after a backend restart takes that layout.
 */
import { expect } from '@playwright/test';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { test } from './screens.fixture.ts';

test('a starred view lays out the next file of its type, after a restart too', async ({ page, screens }) => {
  await screens.open(screens.writeFile('first.vcf', randomVcf({ records: 9 })));
  const table = new DataTable(page);
  await table.waitForWholeFile();
  await table.reloadedBy(() => table.chooseFromHeader('id', 'Hide'));
  await table.chooseFromHeader('qual', 'First');

  await page.getByRole('button', { name: 'Show filters' }).click();
  await page.getByRole('button', { name: 'View Presets' }).click();
  await page.getByRole('button', { name: 'Save/Edit Current View' }).click();
  await page.getByLabel('Name', { exact: true }).fill('quality-first');
  await page.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).click();
  // Listening starts before the click so that a quick answer isn't missed. The restart must wait
  // for it, or the default might not be stored yet.
  const stored = page.waitForResponse((response) => response.url().endsWith('/set-default-view-preset'));
  await page.getByTitle('Set as default for this table type').click();
  await stored;

  await screens.restartBackend();
  await screens.goto('/');
  await screens.open(screens.writeFile('second.vcf', randomVcf({ seed: 2, records: 9 })));
  await expect(page.getByRole('button', { name: 'View: quality-first' })).toBeVisible();
  const headings = await page.locator('app-grid-header-cell').allInnerTexts();
  // Quality was moved to the front and the ID column hidden, so Ref follows Position directly.
  expect(headings.slice(0, 4)).toEqual(['Quality', 'Chromosome', 'Position', 'Ref']);
});
