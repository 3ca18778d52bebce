/*
 * Opens a VCF with one deletion, follows its row to the details panel and on to the fullscreen
 * tab, and checks the coordinates shown at each stop.
 */
import { expect } from '@playwright/test';
import { DataTable } from './data-table.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * POS names the base before the deletion, so 31968000 with a length of 1000 must show as
 * 31968001-31969000.
 */
const VCF = `##fileformat=VCFv4.2
##reference=GRCh38
##INFO=<ID=SVLEN,Number=.,Type=Integer,Description="Length">
#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT\tSon
chrX\t31968000\t.\tN\t<DEL>\t.\tPASS\tSVLEN=-1000\tGT\t1
`;

test("a deletion's row leads to its genes and its carrier, in the panel and in a tab", async ({ page, screens }) => {
  await screens.open(screens.writeFile('deletion.vcf', VCF));
  const table = new DataTable(page);
  await table.waitForWholeFile();
  await table.cell(0, 'chrom').click();
  await page.getByRole('button', { name: 'Show Details' }).click();
  await expect(page.locator('app-page-cnv')).toContainText(
    /DEL chrX:31968001-31969000.*Likely pathogenic.*DMD.*2% CDS covered.*Son/s,
  );

  await page.getByRole('button', { name: 'Open fullscreen' }).click();
  const tab = page.locator('app-workspace-cnv-editor');
  await tab.getByRole('link', { name: 'Son' }).scrollIntoViewIfNeeded();
  // The deletion with 250 bases on either side: 31968001 - 250 and 31969000 + 250.
  await expect(tab.locator('app-genomic-viewer')).toContainText('31,967,751 - 31,969,250');
});
