/*
 * Opens generated files through the backend and works on them from the sample's details page. One
 * test records the dialogs and the task requests while it labels, comments and starts tasks, and
 * compares both records at the end. The other follows the link to the variants and checks the
 * filtered count and the export against bcftools.
 */
import { expect } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { judge } from '../backend/files/vcf/judges.fixture.ts';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { openFile, settledStatus } from '../backend/samples/open.fixture.ts';
import { test } from './screens.fixture.ts';

test('a sample is labelled, commented and marked, and a task is confirmed only by its answer', async ({
  screens,
  page,
}) => {
  const opened = await openFile(screens.backend, screens.writeFile('anna.vcf', randomVcf({ records: 20 })));
  await settledStatus(screens.backend, opened.statusUrl);
  const said: string[] = [];
  // With a listener in place every dialog has to be answered here, or the page would hang. The one
  // about deleting everything is declined and the others are accepted.
  page.on('dialog', (dialog) => {
    said.push(dialog.message());
    void (dialog.message().includes('deletes ALL') ? dialog.dismiss() : dialog.accept());
  });
  const tasks: string[] = [];
  page.on('request', (request) => {
    const task = new URL(request.url()).searchParams.get('sampleTask');
    if (task) tasks.push(task);
  });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await screens.goto(`/sample/${opened.samplePublicId}/details`);

  await button('edit labels').click();
  await expect(button('save labels')).toBeDisabled();
  await page.locator('app-labels-select input').click();
  await page.getByRole('option', { name: 'CITO' }).click();
  await button('save labels').click();
  await expect(page.locator('dd li')).toHaveText(['CITO']);

  await button('Add event').click();
  // The tag is typed as plain text and must appear as such in the list, not as bold type.
  await page.getByLabel('Comment:').fill('<b>NM_000059.4:c.68_69del');
  await button('submit').click();
  await expect(page.locator('app-event-list li').last()).toContainText('<b>NM_000059.4:c.68_69del');

  await button('add').click();
  await expect(button('remove')).toBeVisible();

  await button('Delete ALL results run analysis from begining').click();
  await button('pcgr').click();
  await expect(page.locator('.toast-error')).toContainText('not part of this installation');
  // The task was refused, so the confirmation must not have been shown yet.
  expect(said).not.toContain('Roger that! Come back tomorrow.');
  await button('Reannotate').click();
  await expect.poll(() => said.at(-1)).toBe('Roger that! Come back tomorrow.');
  // The declined deletion sent no task, while the refused PCGR did reach the backend.
  expect(tasks).toEqual(['PCGR', 'REANNOTATE']);
});

test("the page leads to the sample's variants, which are filtered and exported", async ({ screens, page }) => {
  // The space and the # have to survive in the heading, and the file has more variants than the
  // first test's.
  const path = screens.writeFile('anna #1.vcf', randomVcf({ records: 600, multiAllelic: 0 }));
  const { samplePublicId } = await openFile(screens.backend, path);
  // Counts the variants with two alternate alleles. The option -H leaves out the header, so only
  // records are counted.
  const expected = judge('bcftools', 'view', '-H', '-i', 'GT="AA"', path).length;
  await screens.goto(`/sample/${samplePublicId}/details`);
  await page.getByRole('link', { name: 'Variants browser' }).click();

  await expect(page.getByRole('heading', { level: 1 })).toHaveText('anna #1');
  await expect(page.getByText('of 600 Variants.')).toBeVisible();
  await page.locator('app-dataframe-chips-input input').first().fill("gt='ALT/ALT'");
  await page.keyboard.press('Enter');
  await expect(page.getByText(`of ${expected} Variants.`)).toBeVisible();

  await page.getByRole('button', { name: 'Export' }).click();
  const saved = await screens.savedBy(() => page.getByRole('menuitem', { name: 'Save all pages' }).click());
  // One row more than the variants, for the headings.
  expect(await readSheet(saved)).toHaveLength(expected + 1);
});
