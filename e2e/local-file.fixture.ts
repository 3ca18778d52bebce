// Looking at a local file's tab as its user does.
import { randomInt } from 'node:crypto';
import { expect, type Page, test } from '@playwright/test';
import { DataTable } from './data-table.fixture.ts';
import type { Screens } from './screens.fixture.ts';

/** Every file counts as too large to be cached unasked. */
export const EVERY_FILE_IS_LARGE = { MIREVO_MEDIUM_FILE_BYTES: '1' };

/** New data for every run; the report names the seed. */
export function freshSeed(): number {
  const seed = randomInt(2 ** 31);
  test.info().annotations.push({ type: 'seed', description: `${seed}` });
  return seed;
}

/** Loads the page with a clock that `expectImport` can move, and opens the file from the start page. */
export async function openFile(screens: Screens, path: string): Promise<Page> {
  const { page } = screens;
  await page.clock.install();
  await screens.goto('/');
  screens.answerDialogs(path);
  await page.getByRole('button', { name: 'Open VCF or BED File...' }).click();
  return page;
}

export const importPill = (page: Page) => page.locator('app-import-pill button');

/** Waits for the pill's text without waiting out the pauses between polls. */
export function expectImport(page: Page, text: string | RegExp): Promise<void> {
  return expect(async () => {
    await page.clock.fastForward(5000);
    await expect(importPill(page)).toHaveText(text, { timeout: 200 });
  }).toPass({ intervals: [0] });
}

/** Every row of the table's page, as the values of these columns joined by blanks. */
export async function shownRows(page: Page, columns: string[]): Promise<string[]> {
  return (await new DataTable(page).readPage()).map((row) => columns.map((column) => row[column]).join(' '));
}

export function expectRows(page: Page, columns: string[], rows: string[]): Promise<void> {
  return expect.poll(() => shownRows(page, columns)).toEqual(rows);
}

/** By keyboard, which must be back in the field for the next region. */
export async function loadRegion(page: Page, text: string): Promise<void> {
  const field = page.getByLabel('Gene or region');
  await field.fill(text);
  await expect(page.getByRole('button', { name: 'Load region' })).toBeEnabled();
  await page.keyboard.press('Enter');
  await expect(page.getByText(new RegExp(`${text} .*\\d+ (rows|intervals)`))).toBeVisible();
  await expect(field).toBeEnabled();
  await expect(field).toBeFocused();
}
