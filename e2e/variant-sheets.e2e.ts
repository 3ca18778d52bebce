/*
 * Checks the rows of two exported spreadsheets, one from a search by region and one from a pasted
 * list, against the same known variant. The trio file opened first supplies the carriers that the
 * region's sheet lists.
 */
import { expect } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { type Screens, test } from './screens.fixture.ts';

const VCF = `##fileformat=VCFv4.2
##reference=GRCh38
#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT\tAnna\tBen\tCleo
chr17\t7675088\t.\tC\tT\t.\tPASS\t.\tGT\t0/1\t1/1\t0|1
`;

/** The saved rows, by heading. */
async function saved(screens: Screens, command: string) {
  const { page } = screens;
  await page.getByRole('button', { name: 'Export' }).click();
  // The first row supplies the keys, so each later row becomes an object and a test can name just
  // the columns it cares about.
  const [headings = [], ...rows] = await readSheet(await screens.savedBy(() => page.getByText(command).click()));
  return rows.map((row) => Object.fromEntries(headings.map((heading, index) => [heading, row[index]])));
}

test("the sheets of a region and of a pasted list hold the variant, and the region's its carriers", async ({
  page,
  screens,
}) => {
  const variant = { chr: '17', pos: 7_675_088, gene: 'TP53', hgvsc: 'c.524G>A' };
  await screens.open(screens.writeFile('trio.vcf', VCF));
  await expect(page.getByText('Loaded 1/1')).toBeVisible();

  await screens.goto('/variants-by-region');
  await page.getByLabel('Gene symbol').fill('TP53');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('table')).toContainText('TP53');
  // Ben is 1/1 and so homozygous; Anna's 0/1 and Cleo's phased 0|1 both count as heterozygous.
  expect(await saved(screens, 'Save all pages as .xlsx')).toMatchObject([
    { ...variant, myHomSamples: 'Ben', myHetSamples: 'Anna, Cleo' },
  ]);

  await screens.goto('/variant-multiple/hg38');
  await page.getByLabel('Type your variants').fill('no variant\nTP53:c.524G>A');
  await page.getByRole('button', { name: 'Extract Data' }).click();
  await page.getByRole('button', { name: 'Submit Extracted Data' }).click();
  // The array must match in length too, so the line "no variant" may not yield a row.
  expect(await saved(screens, 'Save page as .xlsx')).toMatchObject([{ ...variant, variant: 'TP53:c.524G>A' }]);
});
