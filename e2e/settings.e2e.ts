/*
 * Tests the settings as the local user of the desktop page meets them. The first test starts at a
 * report, follows its link to the settings, tries a template without keeping it, uploads it, and
 * goes back to find the report filled from it. The second checks which tab an address leads to and
 * that Back returns to the tab before. Each has a backend of its own from `screens`, so the list
 * of templates starts empty.
 */
import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';
import { docxParagraphs, docxTemplate } from '../backend/reports/docx-template.fixture.ts';
import { addAllRows, button, reportAll, reportDocx, showReport } from './notebook.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * The header names no genome, which is why the report at the end says that GRCh38 is assumed.
 */
const VCF = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\nchr1\t100\t.\tA\tG\t50\tPASS\t.\n';

/**
 * The cause is already running when it is passed in. Nothing is awaited before waitForEvent starts
 * to listen, so the download cannot slip by. The result is the file name followed by the
 * paragraphs.
 */
async function downloaded(page: Page, cause: Promise<unknown>): Promise<string[]> {
  const [download] = await Promise.all([page.waitForEvent('download'), cause]);
  return [download.suggestedFilename(), ...docxParagraphs(readFileSync(await download.path()))];
}

test('the local user tries a template, uploads it, and the report comes back filled', async ({ page, screens }) => {
  // The section repeats for each variant, so the two example variants give two entries, each
  // closed by a semicolon.
  const text = '{#variants}{variantDisplay};{/variants}';
  const template = screens.writeFile('letter.docx', docxTemplate([text]));
  const example = ['letter.docx', 'chr1:1000000-C&gt;T;chr2:2000000-A&gt;G;'];
  await screens.open(screens.writeFile('patient.vcf', VCF));
  await addAllRows(page);
  await reportAll(page, screens, 1);
  await showReport(page);
  await button(page, 'DOCX').click();
  await page.getByRole('link', { name: 'Upload one in Settings' }).click();
  await expect(page.getByRole('navigation', { name: 'Settings' }).getByRole('link')).toHaveText(['Desktop']);

  const testInput = page.locator('#settings-test-upload');
  await testInput.setInputFiles(screens.writeFile('misspelt.docx', docxTemplate(['{sampelName}'])));
  await expect(page.getByRole('button', { name: /Rendering failed.*\{sampelName\}/ })).toBeVisible();
  expect(await downloaded(page, testInput.setInputFiles(template))).toEqual(example);
  // Trying a template fills it and sends it back, but must not add it to the list.
  await expect(page.getByText('No files uploaded yet.')).toBeVisible();

  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, 'Upload').click()]);
  await chooser.setFiles(template);
  await expect(page.getByRole('cell', { name: 'letter.docx' })).toBeVisible();
  expect(await downloaded(page, button(page, 'Filled').click())).toEqual(example);
  expect(await downloaded(page, button(page, 'Original').click())).toEqual(['letter.docx', text]);

  // One step back is the report again. It now has the template's form, with the single variant of
  // the VCF and one semicolon.
  await page.goBack();
  expect(await reportDocx(page)).toEqual(['chr1:100-A>G (assumed to be on GRCh38);']);
  await expect(page.getByRole('link', { name: 'Manage templates' })).toBeVisible();
});

test('the bare address of the settings always leads on to a tab', async ({ page, screens }) => {
  await screens.goto('/user-settings');
  await expect(page.getByRole('link', { name: 'Desktop', exact: true })).toHaveAttribute('aria-current', 'page');
  await screens.goto('/settings/profile');
  await expect(page.getByRole('main').getByRole('button', { name: 'Connect account' })).toBeVisible();
  await page.getByTitle('Desktop settings').click();
  // The backend listens on whichever port was free, so only the form of the address can be
  // checked.
  await expect(page.getByLabel('Backend URL')).toHaveValue(/^http:\/\/127\.0\.0\.1:\d+$/);
  await page.goBack();
  await expect(page).toHaveURL(/\/settings\/profile$/);
});
