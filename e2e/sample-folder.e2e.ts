/*
 * Opens a folder with four kinds of table and checks a known cell in the first row of each. The
 * files are written before the folder is opened, and one page then visits them in turn. The
 * variant file comes last because the annotation that follows acts on the table then open.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { writeBigBed } from '../backend/files/bed/big-bed.fixture.ts';
import { randomIntervals, writeBed } from '../backend/files/bed/random-bed.fixture.ts';
import { writeParquet } from '../backend/files/parquet/parquet.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * One record, so row 0 is this variant in the plain table and after annotation. The escapes become
 * the real tabs that VCF requires.
 */
const SICKLE_CELL_VCF = `##fileformat=VCFv4.2
##reference=GRCh38
#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO
chr11\t5227002\t.\tT\tA\t50\tPASS\t.
`;

test('every table of a folder opens and the shipped data annotates, with no request refused', async ({
  page,
  screens,
}) => {
  const folder = join(screens.folder, 'Case 7');
  mkdirSync(join(folder, 'qc'), { recursive: true });
  writeBed(join(folder, 'targets.bed'), [['chr2', 5, 10, 'first target']]);
  writeBigBed(join(folder, 'peaks.bb'), randomIntervals());
  await writeParquet(join(folder, 'qc/coverage.parquet'));
  writeFileSync(join(folder, 'calls.vcf'), SICKLE_CELL_VCF);

  const logged: string[] = [];
  // Listening starts before the folder is opened, so that refused requests of the first load are
  // caught too.
  page.on('console', (message) => logged.push(message.text()));
  await screens.open(folder);
  const table = new DataTable(page);
  const firstCells = [
    ['targets.bed', 'name', 'first target'],
    ['peaks.bb', 'name', 'interval_1'],
    ['coverage.parquet', 'gene', 'GENE1'],
    ['calls.vcf', 'alt', 'A'],
  ] as const;
  for (const [name, column, text] of firstCells) {
    await page.getByRole('button', { name: 'Analysis', exact: true }).click();
    await page.getByText(name, { exact: true }).click();
    // The expected texts differ from file to file, so the previous table cannot pass for the next.
    await expect(table.cell(0, column)).toHaveText(text);
  }

  await page.getByRole('button', { name: 'Annotate' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Annotate' }).click();
  await expect(table.cell(0, 'clinvar_classification')).toHaveText('Pathogenic');
  expect(logged.join('\n')).not.toContain('Failed to load resource');
});
