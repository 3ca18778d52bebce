import { expect } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { vcfText } from '../backend/files/vcf/judges.fixture.ts';
import { test } from './screens.fixture.ts';

test('the QC activity counts the opened file, and exports the checks on screen', async ({ page, screens }) => {
  const lines = ['1 1 . A G . . . GT 0/1', '1 2 . C T,A . . . GT 1/1', '1 3 . CA C . . . GT ./.'];
  await screens.open(screens.writeFile('anna.vcf', vcfText([], ['Anna'], lines)));
  await page.getByRole('button', { name: 'QC' }).click();
  const report = page.locator('app-qc-report');
  await expect(report.locator('code')).toHaveText(['3', '2', '1', '1', '2']);
  await report.getByRole('button', { name: 'Genotypes by sample' }).press('Enter');
  await expect(report.getByRole('cell')).toHaveText(['Anna', '1', '1', '1', '']);

  await report.getByPlaceholder('Filter checks...').fill('2');
  await expect(report.getByRole('heading', { level: 4 })).toHaveText(['SNVs', 'Ti/Tv ratio']);
  const rows = await readSheet(
    await screens.savedBy(() => report.getByRole('button', { name: 'Export XLSX' }).click()),
  );
  expect(rows.map((row) => row.slice(0, 5))).toEqual([
    ['Report', 'Report Status', 'Check', 'Status', 'Value'],
    ['anna.vcf', 'INFO', 'SNVs', 'INFO', 2],
    ['anna.vcf', 'INFO', 'Ti/Tv ratio', 'INFO', 2],
  ]);
});
