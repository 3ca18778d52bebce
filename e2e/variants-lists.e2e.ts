/*
 * Takes one variants list through creation under an organization, a paste, a save whose answer is
 * lost, a rename and an export. The steps build on each other, and the exported file is compared
 * with what the API returns for the same list.
 */
import { readFile } from 'node:fs/promises';
import { expect } from '@playwright/test';
import { createVariantsList, exportVariantsList, type VariantsListData } from '#shared/api/variants-lists';
import { test } from './portal.fixture.ts';

test('a pasted list outlives a lost answer, is stored once, and moves with its name', async ({ page, portal }) => {
  const anna = portal.people.user('anna');
  portal.people.organization('lab', anna);
  await anna.call(createVariantsList, { body: { name: 'taken', version: '1.0.0' } });
  await portal.signIn(anna);
  const press = (name: string) => page.getByRole('button', { name }).click();

  await portal.goto('/variants-list/_create');
  await page.getByLabel('List Name').fill('taken');
  await press('Create List');
  await expect(page.getByText('Error: This owner already has a list named "taken".')).toBeVisible();
  // The name is taken only under anna's own account, so it passes once the owner is the
  // organization.
  await page.getByLabel('Owner').selectOption('@lab');
  await press('Create List');
  await expect(page).toHaveURL(/variants-list\/@lab\/taken$/);

  await press('Add Variant');
  await press('Batch Paste');
  // Blanks around a line and the empty line are tolerated, "nonsense" becomes a parse error, and
  // the two remaining lines are saved.
  await page.getByLabel('Variants, one per line').fill(' 17-7675088-C-T \n\nnonsense\nchr13:20189546-AC-A');
  await page.getByLabel('PMIDs').fill('123, abc');
  await press('Next: Validate & Preview');
  await expect(page.getByRole('row', { name: /Parse Error/ })).toContainText('Input: "nonsense"');
  // The request reaches the server, but the page sees a failed connection, once. The second save
  // therefore repeats entries that may already be stored, and the export below must still hold
  // just two.
  await page.route('**/entries/bulk', (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await press('Confirm & Save');
  await expect(page.getByRole('dialog')).toContainText('Failed to add variants: The server did not answer.');
  await expect(page.getByText('successfully')).toHaveCount(0);
  await press('Confirm & Save');
  await expect(page.getByText('Added 2 variants.')).toBeVisible();

  await press('Edit List Name');
  await page.getByLabel('Name', { exact: true }).fill('hot_spots');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('@lab / hot_spots');
  await expect(page.getByText('List name updated successfully')).toBeVisible();

  await page.reload();
  const [download] = await Promise.all([page.waitForEvent('download'), press('Export')]);
  const exported: VariantsListData = JSON.parse(await readFile(await download.path(), 'utf8'));
  expect(download.suggestedFilename()).toBe(`hot_spots-${exported.id}.json`);
  expect(exported).toEqual(await anna.call(exportVariantsList, { params: { id: exported.id } }));
  expect(exported.detailedEntries).toMatchObject([
    { geneSymbol: 'TP53', hgvsc: 'c.524G>A', pmids: [123] },
    { geneSymbol: 'GJB2', pmids: [123] },
  ]);

  // One step back lands on the creation page, so the rename left no entry for the old name in the
  // browser's history.
  await page.goBack();
  await expect(page).toHaveURL(/_create$/);
});
