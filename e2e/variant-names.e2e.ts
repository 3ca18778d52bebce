/*
 * Types variants by name into the filter of an opened VCF file and checks the genomic variant
 * offered and the row that remains. Each round clears the filter, so the next starts from all
 * rows.
 */
import { expect } from '@playwright/test';
import { vcfText } from '../backend/files/vcf/judges.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * Two rows share chr12:102840493 and differ in their alleles, so a filter by position alone would
 * leave both.
 */
const LINES = [
  'chr7 140753336 braf A T . . .',
  'chr12 102840493 pah G A . . .',
  'chr12 102840493 other G C . . .',
  'chr12 102840600 deletion TAC T . . .',
  'chr1 45332803 mutyh T C . . .',
];

test('a variant typed by its name finds its row', async ({ page, screens }) => {
  await screens.open(screens.writeFile('case.vcf', vcfText([], [], LINES)));
  const field = page.getByRole('combobox', { name: 'Filter', exact: true });
  const pills = page.locator('[data-pill=condition]');
  const ids = page.getByRole('gridcell').filter({ hasText: /^\s*(braf|pah|other|deletion|mutyh)\s*$/ });
  await expect(ids).toHaveCount(LINES.length);

  // An unknown transcript must explain itself and add no condition, even after Enter.
  await field.fill('NM_1.1:c.1222C>T');
  await field.press('Enter');
  await expect(page.getByRole('listbox', { name: 'Suggestions' })).toContainText(
    'The transcript NM_1.1 is not part of this installation.',
  );
  await expect(page.getByText('Unexpected')).toBeHidden();
  await expect(pills).toHaveCount(0);
  await expect(ids).toHaveCount(LINES.length);

  // The MUTYH change A>G is T>C on the forward strand. NC_000007.13 counts on an older assembly,
  // so its position shifts. The last form counts from 0 and gains the preceding T.
  const cases = [
    ['MUTYH c.536A>G', 'chr1:45332803:T>C', 'mutyh'],
    ['PAH c.1222C>T', 'chr12:102840493:G>A', 'pah'],
    ['NM_000277.3:c.1222C>T', 'chr12:102840493:G>A', 'pah'],
    ['NC_000007.13:g.140453136A>T', 'chr7:140753336:A>T', 'braf'],
    ['NC_000012.12:102840600:AC:', 'chr12:102840600:TAC>T', 'deletion'],
  ] as const;
  for (const [typed, offered, id] of cases) {
    await field.fill(typed);
    await expect(page.getByRole('option', { name: offered })).toBeVisible();
    await field.press('Enter');
    await expect(ids).toHaveText([id]);
    await page.getByTitle('Clear all filters').click();
    await expect(ids).toHaveCount(LINES.length);
  }

  await field.fill('BRCA1 c.5266dup');
  await expect(page.getByRole('option', { name: 'chr17:43057062:T>TG' })).toBeVisible();
  await field.press('Enter');
  await expect(page.getByText('Counted along NM_007294.4')).toBeVisible();
  // The note on the transcript belongs to the condition and must go with it.
  await page.getByRole('button', { name: 'Remove condition' }).first().click();
  await expect(page.getByText('Counted along')).toBeHidden();
});
