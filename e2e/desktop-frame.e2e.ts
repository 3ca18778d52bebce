import { expect } from '@playwright/test';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test } from './application.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import type { Application } from './launcher.fixture.ts';

async function startWithFile(mirevo: Application) {
  const page = await mirevo.start({ files: [mirevo.writeFile('anna.vcf', randomVcf({ records: 20 }))] });
  await new DataTable(page).waitForWholeFile();
  return page;
}

test('the header switches notebooks, and forgets the patient on the way out', async ({ mirevo }) => {
  const page = await startWithFile(mirevo);
  const [, , firstId] = new URL(page.url()).pathname.split('/');
  const { samplePublicId } = await (await mirevo.request('GET', `/api-x/v1/workspace/${firstId}`)).json();
  const created = await mirevo.request('POST', '/api-x/v1/workspace', { samplePublicId, name: 'Second opinion' });
  const { id } = await created.json();
  await page.reload();

  const switcher = page.locator('app-notebook-switcher').getByRole('button');
  await switcher.click();
  await page.getByRole('menuitem', { name: 'Second opinion' }).click();
  await expect(page).toHaveURL(new RegExp(`/workspace/${id}/`));
  await expect(switcher).toHaveText('Second opinion');

  await page.getByRole('link', { name: 'Mirevo' }).click();
  await expect(page.locator('app-desktop-home')).toBeVisible();
  await expect(page.locator('app-header')).not.toContainText('anna');
});

test('a dialog has a name, keeps the focus and gives it back', async ({ mirevo }) => {
  const page = await startWithFile(mirevo);
  const opener = page.getByTitle('Open advanced graphical query editor');
  await opener.press('Enter');
  const focused = page.getByRole('dialog', { name: 'Advanced Query Editor' }).locator(':focus');
  await expect(focused).toBeVisible();
  await page.keyboard.press('Shift+Tab');
  await expect(focused).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
});
