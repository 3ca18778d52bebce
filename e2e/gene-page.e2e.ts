/*
 * Follows a visitor from the gene index to a gene, and from a count on its page to the table rows
 * behind that count. A second test checks how a query in the address is turned into a gene's own
 * address, or reported when nothing matches.
 */
import { expect } from '@playwright/test';
import { test } from './portal.fixture.ts';

test('a visitor finds a gene, and a count leads to its variants', async ({ page, portal }) => {
  await portal.goto('/gene?l=G');
  await expect(page.getByRole('link', { name: 'GJB2', exact: true })).toBeAttached();
  await page.getByRole('combobox', { name: 'Search gene' }).fill('brca');
  await page.getByRole('option', { name: 'BRCA2' }).click();
  await expect(page).toHaveURL(/\/gene\/hg38\/BRCA2$/);

  const count = page.getByLabel(/^Pathogenic frameshift/);
  await count.click();
  await page.getByRole('button', { name: 'show in table' }).click();
  await page.getByRole('heading', { name: 'dbNSFP' }).scrollIntoViewIfNeeded();
  const table = page.getByRole('table', { name: 'ClinVar variants' });
  // The header counts as a row, so a count of 12 gives "13", which is also the index of the last
  // row.
  const rowCount = `${Number(await count.innerText()) + 1}`;
  await expect(table).toHaveAttribute('aria-rowcount', rowCount);

  // The last row is looked up only after scrolling to the end of the list.
  await table.getByRole('rowgroup').evaluate((list) => (list.scrollTop = list.scrollHeight));
  const last = table.locator(`[aria-rowindex="${rowCount}"]`);
  await expect(last).toContainText('frameshift');
  await expect(last.getByRole('link').first()).toHaveAttribute('href', /^\/variant\/hg38\/13-\d+-[ACGT]+-[ACGT]+$/);
});

test('a link names its gene as one segment, whatever signs it holds', async ({ page, portal }) => {
  await portal.goto('/gene?q=HGNC:4284&g=hg19&l=B');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('GJB2');
  await expect(page).toHaveURL(/\/gene\/hg19\/HGNC:4284$/);

  await portal.goto(`/gene?q=${encodeURIComponent('a/b?c')}`);
  await expect(page.getByText('Your query "a/b?c" is not recognized.')).toBeVisible();
});
