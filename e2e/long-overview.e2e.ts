/*
 * Fills a shared notebook with 200 genes and opens its overview, where an entry out of view is
 * present as text before it is drawn as a row. Scrolling draws it, and printing must bring out
 * every gene in both views.
 */
import { expect } from '@playwright/test';
import { sharedNotebook, triageRows } from './notebook.fixture.ts';
import { pdfText } from './pdf-text.fixture.ts';
import { test } from './portal.fixture.ts';

test('a long overview draws what comes into view, and is searched and printed whole', async ({ page, portal }) => {
  const genes = Array.from({ length: 200 }, (_, index) => `GENE${index + 100}`);
  const { ada, params } = await sharedNotebook(portal, genes);
  await portal.signIn(ada);
  await portal.goto(`/workspace/${params.workspaceId}/overview`);

  const later = triageRows(page).filter({ hasText: 'GENE200' });
  const text = page.locator('app-triage-table').getByText('GENE200');
  await expect(text).toBeVisible();
  // The text is in the page, so it can be found by a search, though its row does not exist yet.
  await expect(later).toHaveCount(0);
  await text.scrollIntoViewIfNeeded();
  await later.click();
  await expect(page.getByLabel('Review Hypothesis')).toBeVisible();

  for (const [view, entry] of [
    ['Table view', 'app-triage-table tr.cursor-pointer'],
    ['Card view', 'app-triage-card'],
  ] as const) {
    await page.getByRole('button', { name: view }).click();
    await expect(page.locator(entry).first()).toBeVisible();
    const paper = pdfText(await page.pdf({ format: 'A4' }));
    expect(new Set(paper.match(/GENE\d{3}/g)), view).toEqual(new Set(genes));
    // After printing, all 200 entries are drawn, not just those in view.
    await expect(page.locator(entry)).toHaveCount(genes.length);
  }
});
