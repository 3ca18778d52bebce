/*
 * Builds small VCF files with one variant per row, sets up a gene panel in the dialog, and
 * compares the rows left in the table with the genes expected. The first test gathers genes from a
 * typed symbol, a saved list and pasted terms, some of which fail on purpose, then saves and
 * applies the panel. The second gives former symbols only. Data files and saved lists must be in
 * place before the dialog asks for them.
 */
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import type { GenesList } from '#shared/api/genes-lists';
import { genes } from '../backend/genes/genes.ts';
import { panelOfDisease } from '../backend/genes/terms/disease-genes.ts';
import { putHpoGenes, putOntology } from '../backend/genes/terms/hpo-files.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { shownRows } from './local-file.fixture.ts';
import { button } from './notebook.fixture.ts';
import { test, type Screens } from './screens.fixture.ts';

const LISTS = '/api-x/v1/genes-lists';
const [PHENYLKETONURIA, LYNCH_SYNDROME] = ['MONDO:0009861', 'MONDO:0005835'];

/** One variant in each gene, with the HGNC number written with its prefix, without it, or not at all. */
async function openVariantsIn(screens: Screens, symbols: string[]): Promise<void> {
  const numbers = new Map((await genes()).filter(({ hgncId }) => hgncId).map(({ symbol, hgncId }) => [symbol, hgncId]));
  const lines = symbols.map((symbol, at) => {
    // The place in the list picks the form. GJB2 would be written as `GJB2|` at place 0,
    // `OLD_GJB2|HGNC:4284` at place 1 and `OLD_GJB2|4284` at place 2. A gene without a number
    // keeps its symbol at any place.
    const hgnc = numbers.has(symbol) && at % 3 > 0 ? `${at % 3 === 1 ? 'HGNC:' : ''}${numbers.get(symbol)}` : '';
    // Where there is a number, only that may find the row.
    return `1\t${at + 1}\t.\tA\tC\t.\t.\tCSQ=C|missense_variant|${hgnc ? `OLD_${symbol}` : symbol}|${hgnc}`;
  });
  await openLines(screens, lines);
}

async function openLines(screens: Screens, lines: string[]): Promise<void> {
  const header = [
    '##fileformat=VCFv4.2',
    '##INFO=<ID=CSQ,Number=.,Type=String,Description="Format: Allele|Consequence|SYMBOL|HGNC_ID">',
    '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO',
  ];
  await screens.open(screens.writeFile('case.vcf', [...header, ...lines, ''].join('\n')));
  await new DataTable(screens.page).waitForWholeFile();
}

async function paste(page: Page, text: string): Promise<void> {
  await button(page, 'Bulk Paste Text / Multi-term Mode').click();
  await page.getByLabel('Paste multiple').fill(text);
  await button(page, 'Parse & Resolve Terms').click();
}

test('a panel leaves exactly the rows of its genes, and names every term that brought none', async ({
  page,
  screens,
}) => {
  const ofDiseases = (await Promise.all([PHENYLKETONURIA, LYNCH_SYNDROME].map(panelOfDisease))).flat();
  // GJB2 is typed below, CFTR and HBB come with the saved list, and the rest come from the pasted
  // terms.
  const wanted = new Set([...ofDiseases, 'GJB2', 'CFTR', 'HBB', 'SCN1A', 'NEWGENE1']);
  // The first 45 genes supply rows that the panel has to remove. The set drops duplicates, so each
  // gene has one row, and its order is the row order expected at the end.
  const inFile = [...new Set([...(await genes()).slice(0, 45).map(({ symbol }) => symbol), ...wanted])];
  const { id } = await screens.backend.post<GenesList>(LISTS, { name: 'carriers', version: '1.0.0' });
  const body = [
    { symbol: 'CFTR', hgncId: 1884 },
    { symbol: 'HBB', hgncId: 4827 },
  ];
  await screens.backend.post(`${LISTS}/${id}/entries/bulk`, body);
  const settings = { dataDir: join(screens.folder, 'data') };
  putOntology(settings);
  putHpoGenes(settings);
  await openVariantsIn(screens, inFile);

  await button(page, 'Gene panel').click();
  const field = page.getByLabel('Type HPO ID');
  await field.fill('gjb2');
  await expect(page.getByRole('listbox', { name: 'Terms' }).getByRole('option').first()).toContainText('HGNC:4284');
  await field.press('Escape');
  // The old options must be gone, or the next check could pass on them before the new search has
  // answered.
  await expect(page.getByRole('listbox', { name: 'Terms' }).getByRole('option')).toHaveCount(0);
  await field.fill('GJB2');
  await expect(page.getByRole('listbox', { name: 'Terms' }).getByRole('option').first()).toBeVisible();
  await field.press('ArrowDown');
  await field.press('Enter');
  await button(page, 'Select saved gene list').click();
  await page.getByRole('button', { name: 'local/carriers 2 genes' }).click();
  // Holding back the answer for one term keeps the resolving unfinished until both buttons have
  // been seen disabled.
  const held = Promise.withResolvers<void>();
  await page.route('**/autosuggest?q=Qwxz*', (route) => held.promise.then(() => route.continue()));
  // Only the first request for the genes of an HPO term fails, so "Seizure" is reported once and
  // "Try again" can succeed.
  await page.route('**/hpo/*/genes', (route) => route.abort(), { times: 1 });
  await paste(page, `${PHENYLKETONURIA} ${LYNCH_SYNDROME}; Seizure, PANEL:285, Qwxz`);
  for (const name of ['Apply', 'Save Gene List']) await expect(button(page, name)).toBeDisabled();
  held.resolve();

  await expect(page.getByLabel('Paste multiple')).toHaveValue('PANEL:285');
  const alerts = page.getByRole('dialog').getByRole('alert').filter({ hasText: /\w/ });
  await expect(alerts).toHaveText([/PanelApp is not part of/, /Qwxz/, /Seizure/]);
  await button(page, 'Try again').click();
  await expect(page.getByText(`${wanted.size} / ${wanted.size} Selected`)).toBeVisible();
  // This click must leave the selection as it is: the saved list and the rows are still expected
  // to hold the genes of this disease.
  await page.getByRole('listitem').filter({ hasText: LYNCH_SYNDROME }).getByRole('button').click();

  const saveForm = page.getByRole('dialog', { name: 'Save Gene List' });
  await button(page, 'Save Gene List').click();
  await expect(saveForm).toBeVisible();
  // Escape has to close only the form, since the button of the panel behind it is used again at
  // once.
  await page.keyboard.press('Escape');
  await button(page, 'Save Gene List').click();
  await saveForm.getByLabel('List Name').fill('Our panel');
  await page.keyboard.press('Enter');
  await expect(saveForm).toBeHidden();
  const saved = await screens.backend.get<string[]>(`${LISTS}/symbols?identifier=local/our_panel`);
  expect(new Set(saved)).toEqual(wanted);

  await button(page, 'Apply').click();
  const shownGenes = async () => (await shownRows(page, ['gene'])).map((gene) => gene.replace('OLD_', ''));
  // The comparison is with the file's own order, so a missing, surplus or moved row fails.
  await expect.poll(shownGenes).toEqual(inFile.filter((symbol) => wanted.has(symbol)));
});

test('a panel finds a gene under its former symbol, and not its namesakes', async ({ page, screens }) => {
  const rows = ['6 MUT', '6 HLA-H', '12 MLL2', '19 MLL2', '19 MMUT2'];
  // "6 MUT" becomes chromosome 6, position 1 and the annotation `C|missense_variant|MUT|`. The
  // last field stays empty, so no HGNC number can help to find the gene.
  const lines = rows.map((row, at) => row.replace(' ', `\t${at + 1}\t.\tA\tC\t.\t.\tCSQ=C|missense_variant|`) + '|');
  await openLines(screens, lines);
  await button(page, 'Gene panel').click();
  await paste(page, 'MMUT KMT2D HFE');
  await expect(page.getByText('3 / 3 Selected')).toBeVisible();
  await button(page, 'Apply').click();
  // MLL2 stays on chromosome 12 and goes on 19, so a former symbol alone is not enough. HLA-H goes
  // although it shares its chromosome with MUT, and MMUT2 shows that a common beginning does not
  // count.
  await expect.poll(() => shownRows(page, ['chrom', 'gene'])).toEqual(['6 MUT', '12 MLL2']);
});
