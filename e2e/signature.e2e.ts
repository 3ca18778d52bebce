/*
 * Signs, prints and pages a notebook's report in the browser. openReport shares the notebook, puts
 * the genes into its report as ada and opens the page as her. ben, whom it hands back, acts
 * through API calls alone, so his changes reach the server without a step on ada's page.
 */
import { expect, type Page } from '@playwright/test';
import * as api from '#shared/api/workspaces';
import type { Person } from '../backend/account/people.fixture.ts';
import { button, sharedNotebook } from './notebook.fixture.ts';
import { pdfText } from './pdf-text.fixture.ts';
import { type Portal, test } from './portal.fixture.ts';

/** Of a notebook with these genes. */
async function openReport(portal: Portal, genes: string[]) {
  const { ada, ben, params } = await sharedNotebook(portal, genes);
  for (const variantId of genes) await ada.call(api.addVariantToReport, { params, body: { variantId } });
  await portal.signIn(ada);
  await portal.goto(`/workspace/${params.workspaceId}/report`);
  // Asks the server and not the page, as ada unless another person is given.
  return { ben, params, read: (by: Person = ada) => by.call(api.getWorkspace, { params }) };
}

async function saveSummary(page: Page, text: string) {
  await button(page, 'Edit Summary').click();
  await page.getByRole('textbox').fill(text);
  await button(page, 'Save Summary').click();
}

test('nobody signs what a colleague has written unseen, though a save of their own has brought it', async ({
  page,
  portal,
}) => {
  const { ben, params, read } = await openReport(portal, ['JAK2', 'TP53', 'KIT']);
  const status = page.getByLabel('Status:');
  const refusal = page.locator('.ngx-toastr', { hasText: 'Status not changed' });
  // Tries to sign, expects the refusal and returns its text, which lists what the others have
  // done.
  const sign = async () => {
    await status.selectOption('FINAL');
    await expect(refusal).toContainText('Others have changed this report. Read it again before you sign it.');
    return refusal.innerText();
  };

  // The page must stand before ben acts. Loaded later, it would show his tiers from the start, and
  // nothing would be unseen.
  await expect(page.locator('app-report-cards')).toContainText('JAK2');
  for (const variantId of ['JAK2', 'TP53', 'KIT'])
    for (const newTier of ['TIER_1', 'TIER_2', 'TIER_3'] as const)
      await ben.call(api.changeVariantTier, { params: { ...params, variantId }, body: { newTier } });
  for (const text of ['Mine', 'Mine, and more']) {
    await saveSummary(page, text);
    await expect(page.getByText('Global summary saved')).toBeVisible();
  }
  const first = await sign();
  // Three genes times three tiers: each step is listed, not just the last tier of a gene.
  expect(first.match(/ben: \w+ \w+: .* → Tier \d\./g)).toHaveLength(9);
  expect(first).not.toContain('Mine');

  await ben.call(api.updateReportText, { params, body: { reportText: 'No finding' } });
  // ada's next save now meets a newer text. She cancels, so ben's "No finding" is what gets signed
  // in the end.
  await ben.call(api.removeVariantFromReport, { params: { ...params, variantId: 'KIT' } });
  await saveSummary(page, 'One finding');
  await expect(page.getByText('Stored meanwhile')).toBeVisible();
  await button(page, 'Cancel').click();
  // Only what came after the first refusal is listed; the nine tier changes are not repeated.
  expect((await sign()).match(/ben: .*/g)).toEqual([
    'ben: Summary: No finding.',
    'ben: Taken out of the report: KIT KIT.',
  ]);

  expect((await read()).status).toBe('DRAFT');
  // Both refusals have shown her everything, so this attempt goes through.
  await status.selectOption('FINAL');
  await expect(status).toBeDisabled();
  expect(await read()).toMatchObject({ status: 'FINAL', report: { reportText: 'No finding' } });
});

test('a long report is printed whole in each of its views, with its state and without buttons', async ({
  page,
  portal,
}) => {
  // GENE10 to GENE69: two digits each, as the pattern below expects.
  const genes = Array.from({ length: 60 }, (_, index) => `GENE${index + 10}`);
  const { ben, params } = await openReport(portal, genes);
  await ben.call(api.moveToReview, { params, body: {} });
  await page.reload();
  for (const view of ['Cards', 'Table', 'Text', 'DOCX']) {
    await button(page, view).click();
    const paper = pdfText(await page.pdf({ format: 'A4' }));
    expect(new Set(paper.match(/GENE\d\d/g)), view).toEqual(new Set(genes));
    expect(paper).toMatch(/^patient.*Notebook:.*Status: REVIEW/);
    expect(paper).not.toMatch(/DOCX|ARCHIVE|Samples/);
  }
});

test('a report begins on the first page, also when it is a little too long for it', async ({ page, portal }) => {
  await openReport(portal, ['GENE10', 'GENE11', 'GENE12']);
  await expect(page.locator('app-report-cards')).toContainText('GENE12');
  // One report against fourteen page heights, from 5 to 11.5 inches.
  for (let inches = 5; inches < 12; inches += 0.5) {
    const first = pdfText(await page.pdf({ width: '8in', height: `${inches}in`, pageRanges: '1' }));
    expect(first, `${inches} inches`).toContain('Sample ID');
  }
});
