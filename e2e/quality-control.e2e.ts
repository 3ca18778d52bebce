/*
 * Opens small hand-written files and compares what the QC activity shows with counts that can be
 * worked out from their lines. The first test follows the numbers from the screen into the
 * exported sheet. The second leaves a table open while a job annotates its sample, and expects the
 * result on returning to the tab.
 */
import { expect } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { vcfText } from '../backend/files/vcf/judges.fixture.ts';
import { test } from './screens.fixture.ts';

test('the QC activity counts the opened file, and exports the checks on screen', async ({ page, screens }) => {
  // Two records hold only single-base changes, so SNVs is 2. A>G and C>T are transitions and C>A
  // is a transversion, which makes Ti/Tv 2 / 1 = 2. The sample has one call each of 0/1, 1/1 and
  // ./. for the table below.
  const lines = ['1 1 . A G . . . GT 0/1', '1 2 . C T,A . . . GT 1/1', '1 3 . CA C . . . GT ./.'];
  await screens.open(screens.writeFile('anna.vcf', vcfText([], ['Anna'], lines)));
  await page.getByRole('button', { name: 'QC' }).click();
  const report = page.locator('app-qc-report');
  await expect(report.locator('code')).toHaveText(['3', '2', '1', '1', '2']);
  await report.getByRole('button', { name: 'Genotypes by sample' }).press('Enter');
  await expect(report.getByRole('cell')).toHaveText(['Anna', '1', '1', '1', '']);

  // The filter also looks at values: neither remaining name contains a 2.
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

test('a table that was open during a job shows its columns', async ({ page, screens }) => {
  const text = vcfText([], [], ['17 7675088 . C T . . .']).replace('<ID=1>', '<ID=1,length=248956422>');
  const { samplePublicId } = await screens.open(screens.writeFile('anna.vcf', text));
  await expect(page.getByText('7,675,088')).toBeVisible();
  await page.getByRole('button', { name: 'QC' }).click();
  await expect(page.getByText('Every record was read.')).toBeVisible();

  const JOBS = '/api-x/v1/orchestrator/jobs';
  await screens.backend.post(JOBS, { job: { type: 'ANNOTATE', samplePublicId } });
  const listed = () => screens.backend.get(`${JOBS}?samplePublicId=${samplePublicId}`);
  // The job runs on after the request returns, so the tab is opened again only when its status
  // says it is done.
  await expect.poll(listed).toMatchObject({ content: [{ status: 'SUCCEEDED' }] });
  await page.getByRole('tab', { name: 'anna' }).click();
  await expect(page.getByText('TP53')).toBeVisible();
});
