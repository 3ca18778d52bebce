/*
 * Takes the table filter through its ways of being written: suggestions chosen by keyboard, typed
 * SQL, the advanced editor, search terms, quick filters and saved presets. The tests write a small
 * file whose matching rows are known beforehand, apply a filter and compare the rows or the count
 * that the table then shows. The keyboard and search tests share chooseWithKeys, which picks an
 * entry from the open suggestions. Most rounds end by clearing the filter, since the next one
 * starts from the full table.
 */
import { dirname, join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { writeParquet } from '../backend/files/parquet/parquet.fixture.ts';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { button } from './notebook.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * The values are picked to break careless quoting and parsing: an apostrophe, a comma, digits kept
 * as text, an exponent, a slash in a column name and missing values. The column n numbers the
 * rows, so that a result can be written as a few digits.
 */
const AWKWARD_ROWS = `
  FROM (VALUES
    (1, '7', 0.5,  'O''Brien',                ['HLA-A', 'TP53']),
    (2, '7', 1e-7, 'Breast cancer, familial', ['TP53']),
    (3, 'X', NULL, 'NM_000059.4',             NULL),
    (4, 'X', 0.25, 'HLA-A',                   ['HLA-A']),
    (5, 'X', 0.5,  NULL,                      ['BRCA1'])
  ) AS awkward(n, lane, "INFO/AF", note, genes)`;

const field = (page: Page) => page.getByRole('combobox', { name: 'Filter', exact: true });
const pills = (page: Page) => page.locator('[data-pill=condition]');

/** The local backend makes every key a plain word; other servers do not. */
async function serveKeyWithSlash(page: Page): Promise<void> {
  // Covers the key both plain and percent-encoded, since it can occur in the address as well as in
  // the body.
  const local = (text: string) => text.replace(/INFO(\/|%2F)AF/g, 'INFO_AF');
  // Only requests made after this call are caught, so it has to come before the file is opened.
  // The backend sees INFO_AF and the page INFO/AF in both directions.
  await page.route('**/table/databases/**', async (route) => {
    const postData = route.request().postData();
    const response = await route.fetch({ url: local(route.request().url()), postData: postData && local(postData) });
    await route.fulfill({ response, body: (await response.text()).replaceAll('INFO_AF', 'INFO/AF') });
  });
}

/**
 * Picks a suggestion with the arrow keys, counting from the first entry: with the labels A, B and
 * C, choosing C takes two steps. This holds only while the first entry is the selected one at the
 * start. Only the first child of an entry is read, so further text beside the label does not
 * disturb the search.
 */
async function chooseWithKeys(page: Page, label: string): Promise<void> {
  const entries = page.getByRole('listbox', { name: 'Suggestions' }).getByRole('option');
  const wanted = entries.filter({ has: page.getByText(label, { exact: true }) }).first();
  await expect(wanted).toBeVisible();
  const labels = await entries.locator('> :first-child').allTextContents();
  for (let step = 0; step < labels.indexOf(label); step++) await page.keyboard.press('ArrowDown');
  // Waits until the selection has arrived, because Enter would otherwise take whichever entry is
  // selected at that moment.
  await expect(wanted).toHaveAttribute('aria-selected', 'true');
  await page.keyboard.press('Enter');
}

async function openCaseFile(page: Page): Promise<DataTable> {
  await button(page, 'Analysis').click();
  await page.getByText('case.vcf').first().click();
  const table = new DataTable(page);
  await table.waitForWholeFile();
  return table;
}

test('every kind of condition can be built from suggestions with the keyboard', async ({ page, screens }) => {
  await serveKeyWithSlash(page);
  await screens.open(await writeParquet(join(screens.folder, 'awkward.parquet'), AWKWARD_ROWS));
  const shownRows = new DataTable(page).rows.locator('[data-column=n]');
  await expect(shownRows).toHaveCount(5);
  await field(page).focus();

  // The digits are the values of n in the order shown. Missing values count as matches for '!=',
  // 'NOT IN' and '<=': the note of row 5 is NULL, yet it stays in '1345', and row 3 without a
  // frequency is in '23' next to the 1e-7 of row 2.
  const cases: [entries: string[], rows: string][] = [
    [['note', '=', "O'Brien"], '1'],
    [['note', '!=', 'Breast cancer, familial'], '1345'],
    [['note', 'LIKE', 'NM_000059.4'], '3'],
    [['note', 'NOT IN', 'HLA-A'], '1235'],
    [['note', 'IS NULL'], '5'],
    [['lane', '=', '7'], '12'],
    [['genes', 'CONTAINS', 'HLA-A'], '14'],
    [['INFO/AF', '<=', '1e-7'], '23'],
    [['INFO/AF', 'IN', '0.5'], '15'],
  ];
  for (const [entries, rows] of cases) {
    // Types the first three characters of the column name, such as 'not' for note, to bring up the
    // suggestions; operator and value are then chosen without typing.
    await page.keyboard.type(entries.join().slice(0, 3));
    for (const entry of entries) await chooseWithKeys(page, entry);
    await expect(shownRows, entries.join(' ')).toHaveText(rows.split(''));

    // Stepping back from the field and pressing Enter removes the condition. The focus has to
    // return to the field, because the next round types without clicking into it.
    await page.keyboard.press('Shift+Tab');
    await page.keyboard.press('Enter');
    await expect(shownRows).toHaveCount(5);
    await expect(field(page)).toBeFocused();
  }
});

test('no way of writing a filter loses the one in force', async ({ page, screens }) => {
  await screens.open(await writeParquet(join(screens.folder, 'awkward.parquet'), AWKWARD_ROWS));
  const shownRows = new DataTable(page).rows.locator('[data-column=n]');
  await expect(shownRows).toHaveCount(5);
  const submit = async (text: string) => {
    await field(page).fill(text);
    await field(page).press('Enter');
  };
  // The first filter keeps rows 1, 2 and 3, and the second takes away row 1. If the OR were joined
  // to 'n > 1' without brackets, row 1 would come back through its note.
  await submit(`note IN ('O''Brien', 'Breast cancer, familial') OR INFO_AF IS NULL`);
  await submit('n > 1');
  await expect(shownRows).toHaveText(['2', '3']);
  const inForce = await pills(page).allTextContents();

  // Text that cannot be applied stays in the field to be corrected, and the conditions noted in
  // inForce must survive it.
  await submit('(note =');
  await expect(field(page)).toHaveValue('(note =');
  // The message counts from one: the '!' has index 2 and is reported as character 3.
  await submit('n ! 2');
  await expect(page.getByText('Unexpected "!" at character 3')).toBeVisible();
  await expect(field(page)).toHaveValue('n ! 2');
  await page.locator('.toast-close-button').click();

  await button(page, 'UI').click();
  await button(page, 'SQL').click();
  await expect(pills(page)).toHaveText(inForce);

  const editor = page.getByRole('dialog');
  const applyText = async (text: string) => {
    await page.getByRole('button', { name: 'Advanced edit' }).click();
    await editor.getByRole('textbox', { name: 'Value' }).first().click();
    await editor.getByRole('button', { name: 'SQL' }).click();
    await editor.getByLabel('SQL text').fill(text);
    await editor.getByRole('button', { name: 'Apply' }).last().click();
  };
  await applyText('"n" =');
  await expect(editor.getByText('Invalid Syntax')).toBeVisible();
  await editor.getByRole('button', { name: 'Cancel' }).click();
  await expect(pills(page)).toHaveText(inForce);
  await expect(shownRows).toHaveText(['2', '3']);
  // An empty text is valid, unlike the unfinished one before, and removes the whole filter.
  await applyText('');
  await expect(shownRows).toHaveCount(5);
});

test('a position, rs number, notation, transcript or gene finds its rows', async ({ page, screens }) => {
  // Turns the five words of a site into tab-separated columns and adds empty QUAL and FILTER
  // columns before INFO, which matches the eight columns of the header.
  const line = (site: string, gene: string) => `${site.replaceAll(' ', '\t')}\t.\t.\tCSQ=${gene}`;
  const vcf = [
    '##fileformat=VCFv4.2',
    '##contig=<ID=17,length=83257441>',
    '##INFO=<ID=CSQ,Number=.,Type=String,Description="Format: Allele|SYMBOL|Feature">',
    '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO',
    line('6 29942600 rs7 A T', 'T|HLA-A|NM_002116.8'),
    line('17 43045711 rs8 G C', 'C|BRCA1|NM_007294.4'),
    line('17 43045800 rs9 T G', 'G|BRCA1|NM_007294.4'),
  ];
  await screens.open(screens.writeFile('three.vcf', `${vcf.join('\n')}\n`));
  const table = new DataTable(page);
  await table.waitForWholeFile();

  // The entry is how the suggestions word what was typed: lower-case alleles become upper-case,
  // and a genomic notation becomes a position. Both ends of a range belong to it, so the second
  // case finds rs8 at its start and rs9 at its end.
  const cases: [typed: string, entry: string, ids: string][] = [
    ['17-43045800-t-g', 'chr17:43045800:T>G', 'rs9'],
    ['chr17:43045711-43045800', 'chr17:43045711-43045800', 'rs8 rs9'],
    ['rs7', 'rs7', 'rs7'],
    // The file knows this variant under another id; only the lookup finds it.
    ['rs80357336', 'chr17:43045711:G>C', 'rs8'],
    ['NC_000017.11:g.43045800T>G', 'chr17:43045800:T>G', 'rs9'],
    ['NM_002116.8', 'NM_002116.8', 'rs7'],
    ['brca', 'BRCA1', 'rs8 rs9'],
  ];
  for (const [typed, entry, ids] of cases) {
    await field(page).fill(typed);
    await chooseWithKeys(page, entry);
    await expect(table.rows.locator('[data-column=id]'), typed).toHaveText(ids.split(' '));
    await field(page).hover();
    await page.getByTitle('Clear all filters').click();
    // All three rows must be back before the next round, so that its result cannot come from the
    // previous filter.
    await expect(table.rows).toHaveCount(3);
  }
});

test('quick filters come and go, and a saved preset outlives a restart', async ({ page, screens }) => {
  // Without multi-allelic records, the lines counted in the text can be compared with the rows
  // counted in the table.
  const vcf = randomVcf({ records: 80, multiAllelic: 0, csq: true });
  const folder = dirname(screens.writeFile('case/case.vcf', vcf));
  // A variant has an impact when any of its transcripts has it, so some have both.
  const [high, moderate, either] = [/\|HIGH\|/, /\|MODERATE\|/, /\|(HIGH|MODERATE)\|/].map(
    (impact) => vcf.split('\n').filter((line) => impact.test(line)).length,
  );
  // The six numbers must differ, or a wrong count could pass for the right one. With 20 high, 30
  // moderate and 5 of them both, either is 45 and the sum 50, which tells a real OR from adding
  // up.
  expect(new Set([0, high, moderate, either, Number(high) + Number(moderate), 80]).size).toBe(6);

  await screens.open(folder);
  const table = await openCaseFile(page);
  // Reads 80 from a text such as '1-50 of 80'. If the text does not match, the result is NaN,
  // which equals none of the expected counts.
  const count = async () => Number(/of (\d+)/.exec(await table.range.innerText())?.[1]);
  // Counts only after the reload that the click sets off, as the old number would still be there
  // before.
  const toggle = async (label: string) => {
    await table.reloadedBy(() => button(page, label).click());
    return count();
  };
  expect(await count()).toBe(80);

  await button(page, 'Show filters').click();
  await page.getByRole('button', { name: 'Column Filters' }).click();
  await page.getByPlaceholder('Search columns...').fill('IMPACT');
  await page.locator('app-variants-table-filter').getByRole('button', { name: 'Impact', exact: true }).click();
  expect(await toggle('High')).toBe(high);
  expect(await toggle('Moderate')).toBe(either);
  expect(await toggle('High')).toBe(moderate);
  expect(await toggle('High')).toBe(either);
  expect(await toggle('Clear All')).toBe(80);
  await expect(pills(page)).toHaveCount(0);

  await toggle('High');
  await page.getByTitle('Save filter preset').click();
  await page.getByRole('dialog').getByLabel('Name', { exact: true }).fill('damaging');
  await page.getByLabel('Tags').fill('triage, lof');
  await expect(page.getByLabel('bind to workspace version')).toBeChecked();
  await button(page, 'Save').click();
  await expect(page.getByRole('dialog')).toBeHidden();

  // The plain editor shows neither tags nor table type, and must not lose them.
  await screens.goto('/saved-sql-query');
  await button(page, 'Edit').click();
  // The preset was saved with High and is changed to MODERATE here, so the count at the end also
  // shows that the edit was stored.
  await page.getByLabel('Conditions').fill('csq_IMPACT = MODERATE');
  await button(page, 'Save').click();
  await expect(button(page, 'Edit')).toBeVisible();

  await screens.restartBackend();
  await screens.goto('/');
  await screens.open(folder);
  await openCaseFile(page);
  await button(page, 'Saved filters').click();
  await page.getByRole('menuitem', { name: 'Show all / manage' }).click();
  // With this switch on and the 'lof' tag chosen, the preset can be found only if the plain editor
  // kept both its table type and its tags.
  await expect(button(page, 'Matching table type only')).toHaveAttribute('aria-pressed', 'true');
  await button(page, 'lof').click();
  expect(await toggle('damaging')).toBe(moderate);
});
