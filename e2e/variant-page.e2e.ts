/*
 * Drives the variant page as a panel beside the table and, in one test, also as a fullscreen tab.
 * Each test starts from the same two-row VCF through a shared helper, which opens the file,
 * selects the first row, opens the panel and hands back the panel with a way to click another row.
 * The tests then change the row or the transcript and check what follows and what stays.
 */
import { expect, type Page } from '@playwright/test';
import { DataTable } from './data-table.fixture.ts';
import { type Screens, test } from './screens.fixture.ts';

/**
 * Fills one CSQ entry in the order that the Format in the VCF header below declares, so the two
 * must change together. Three entries on the first record give it three transcripts.
 */
const csq = (transcript: string, coding: string) =>
  `T|missense_variant|MODERATE|TP53|${transcript}|${transcript}:${coding}`;

/** A variant that ClinVar knows, and its neighbour, which it does not. */
const VCF = [
  '##fileformat=VCFv4.2',
  '##contig=<ID=chr17,length=83257441>',
  '##INFO=<ID=CSQ,Number=.,Type=String,Description="Consequence annotations. Format: Allele|Consequence|IMPACT|SYMBOL|Feature|HGVSc">',
  '#CHROM POS ID REF ALT QUAL FILTER INFO'.replaceAll(' ', '\t'),
  ...[
    `chr17 7675088 . C T . PASS CSQ=${csq('NM_000546.6', 'c.524G>A')},${csq('NM_001126118.2', 'c.407G>A')},${csq('ENST00000504290.5', 'c.128G>A')}`,
    'chr17 7675088 . C CAAAAAAAAA . PASS .',
  ].map((line) => line.replaceAll(' ', '\t')),
  '',
].join('\n');

async function showFirstRow(page: Page, screens: Screens) {
  await screens.open(screens.writeFile('patient.vcf', VCF));
  const table = new DataTable(page);
  await table.waitForWholeFile();
  const clickRow = (index: number) => table.rows.nth(index).locator('[data-column]').first().click();
  await clickRow(0);
  await page.getByRole('button', { name: 'Show Details' }).click();
  return { clickRow, panel: page.locator('app-variants-table-right-panel') };
}

test('the open panel follows the clicked row, and asks no outside host', async ({ page, screens }) => {
  const hosts = new Set<string>();
  // The set keeps one entry per host name, so the final comparison fails if a single request after
  // this point goes elsewhere.
  page.on('request', (request) => hosts.add(new URL(request.url()).hostname));
  const { clickRow, panel } = await showFirstRow(page, screens);
  await expect(panel).toContainText(/From patient\.vcf.*No automated verdict.*Li-Fraumeni/s);
  await expect(panel.getByRole('link', { name: 'View on ClinVar' })).toHaveAttribute('href', /variation\/12374$/);
  await panel.locator('app-genome-window').scrollIntoViewIfNeeded();
  await expect(panel.locator('app-genomic-viewer')).toBeVisible();

  await clickRow(1);
  await expect(panel.getByRole('heading', { level: 1 })).toContainText('CAAAAAAAAA');
  // The first row was left scrolled to its genome window, so the heading is in view only if the
  // panel returns to its top for the new row.
  await expect(panel.getByRole('heading', { level: 1 })).toBeInViewport();
  await expect(panel).toContainText('Not in the installed part of ClinVar');
  await expect(panel).not.toContainText('Li-Fraumeni');
  expect([...hosts]).toEqual(['127.0.0.1']);
});

test('the page does not wait for the hidden columns of its row', async ({ page, screens }) => {
  const { clickRow, panel } = await showFirstRow(page, screens);
  await expect(panel).toContainText('Li-Fraumeni');
  const { promise: released, resolve: release } = Promise.withResolvers<void>();
  // Holds requests for a row by its id until release is called; once the promise has settled,
  // later ones pass straight through.
  await page.route('**/records/by-row-id*', (route) => released.then(() => route.continue()));
  await clickRow(1);
  await expect(panel.getByRole('heading', { level: 1 })).toContainText('CAAAAAAAAA');
  release();
  await panel.getByRole('tab', { name: 'Properties' }).click();
  await expect(panel).toContainText('PASS');
});

test('of two pages side by side, each scrolls and chooses its transcript by itself', async ({ page, screens }) => {
  const { panel } = await showFirstRow(page, screens);
  await panel.getByRole('button', { name: 'Open fullscreen' }).click();
  const tab = page.locator('app-workspace-variant-editor');
  await expect(tab.getByRole('radio')).toHaveCount(5);
  // Taken before the panel is used, so the last line can prove that neither the jump to a section
  // nor the choice of a transcript altered the address.
  const address = page.url();

  await panel.getByRole('button', { name: 'Consequence' }).click();
  await expect(panel.getByRole('heading', { name: 'Variant Effect in Transcripts' })).toBeInViewport();
  await expect(tab.getByRole('heading', { level: 1 })).toBeInViewport();

  const choice = panel.getByRole('radio', { name: 'ENST00000504290.5' });
  await choice.click();
  await expect(panel.locator('app-variant-header')).toContainText('c.128G>A');
  await expect(choice).toBeChecked();
  await expect(choice).toBeFocused();
  // The fullscreen page keeps its own transcript although the panel beside it shows the same
  // variant.
  await expect(tab.getByRole('radio', { name: 'NM_000546.6' })).toBeChecked();
  expect(page.url()).toBe(address);
});
