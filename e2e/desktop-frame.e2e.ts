/*
 * Exercises the frame around the screens: the notebook switcher in the header and the focus
 * handling of a dialog. Both tests begin with startWithFile, because they need an open notebook
 * with a loaded table.
 */
import { expect } from '@playwright/test';
import type { Workspace } from '#shared/workspace';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { type Screens, test } from './screens.fixture.ts';

async function startWithFile(screens: Screens) {
  await screens.open(screens.writeFile('anna.vcf', randomVcf({ records: 20 })));
  await new DataTable(screens.page).waitForWholeFile();
}

test('the header switches notebooks, and forgets the patient on the way out', async ({ page, screens }) => {
  await startWithFile(screens);
  // The path begins with a slash, so '/workspace/abc/...' splits into an empty string, 'workspace'
  // and 'abc'; the first two are skipped.
  const [, , firstId] = new URL(page.url()).pathname.split('/');
  const { samplePublicId } = await screens.backend.get<Workspace>(`/api-x/v1/workspace/${firstId}`);
  const { id } = await screens.backend.post<Workspace>('/api-x/v1/workspace', {
    samplePublicId,
    name: 'Second opinion',
  });
  // The second notebook was made through the backend, behind the page's back, so the page is
  // loaded anew before the switcher is used.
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

test('a dialog has a name, keeps the focus and gives it back', async ({ page, screens }) => {
  await startWithFile(screens);
  const opener = page.getByTitle('Open advanced graphical query editor');
  await opener.press('Enter');
  // This locator is resolved afresh at each check, so it also tells after Shift+Tab whether the
  // focus is still inside the dialog.
  const focused = page.getByRole('dialog', { name: 'Advanced Query Editor' }).locator(':focus');
  await expect(focused).toBeVisible();
  await page.keyboard.press('Shift+Tab');
  await expect(focused).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
});
