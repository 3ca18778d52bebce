/*
 * Downloads files through two generations of the sample page and compares the saved bytes with
 * those on disk. The first test holds the signed requests in an array and decides itself when they
 * go on, which lets it play a long wait and a file that vanishes in between. The second takes one
 * input file from report to removal and then edits the sample's name and project.
 */
import { randomBytes } from 'node:crypto';
import { readFileSync, rmSync } from 'node:fs';
import { basename, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { type Download, expect, type Route } from '@playwright/test';
import { writeParquet } from '../backend/files/parquet/parquet.fixture.ts';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { openFile, openFolder } from '../backend/samples/open.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { test } from './screens.fixture.ts';

test('the files of a folder download whole however long they wait, a refusal is said, and a table opens', async ({
  page,
  screens,
}) => {
  // The names hold a percent sign, a hash, blanks and letters beyond ASCII, which break an address
  // or a file name that is not encoded properly.
  const contents = {
    'calls.vcf.gz': gzipSync(randomVcf({ records: 20 })),
    'plot 100%.png': randomBytes(1000),
    'Żółć #1.html': Buffer.from('<h1>Report</h1>'),
  };
  const paths = Object.entries(contents).map(([name, bytes]) => screens.writeFile(`case/run #2/${name}`, bytes));
  await writeParquet(join(screens.folder, 'files/case/coverage.parquet'));
  const { samplePublicId } = await openFolder(screens.backend, join(screens.folder, 'files/case'));
  // The clock has to be installed before the page loads, so that the timers of the page run on it
  // and can be moved forward below.
  await page.clock.install();
  await screens.goto(`/sample2/${samplePublicId}/files`);

  const waiting: Route[] = [];
  // A route that is neither continued nor fulfilled leaves its request pending. The handler stays
  // for the fourth download too.
  await page.route('**/files/signed/**', (route) => void waiting.push(route));
  const downloads: Download[] = [];
  page.on('download', (download) => downloads.push(download));
  await page.getByRole('button', { name: 'run #2' }).click();
  await page.getByLabel('calls.vcf.gz').click();
  // Shift extends the selection from the first click, which takes in the file between the two.
  await page.getByLabel('Żółć #1.html').click({ modifiers: ['Shift'] });
  await expect(page.getByRole('button', { name: 'all at once' })).toBeDisabled();
  await page.getByRole('button', { name: 'one by one' }).click();

  // As behind six large files, which hold all of the browser's connections.
  await expect.poll(() => waiting.length).toBe(paths.length);
  // Timers that fall due within ten minutes fire now, while no request has been answered. A
  // download that gave up on a timer would be missing from the count below.
  await page.clock.fastForward('10:00');
  for (const route of waiting) await route.continue();
  await expect.poll(() => downloads.length).toBe(paths.length);
  // path() waits until a download is finished. Keyed by name, the results may arrive in any order.
  const saved = downloads.map(async (one) => [one.suggestedFilename(), readFileSync(await one.path())]);
  expect(Object.fromEntries(await Promise.all(saved))).toEqual(contents);

  await page.getByRole('row', { name: 'plot 100%.png' }).getByTitle('Download').click();
  await expect.poll(() => waiting.length).toBe(paths.length + 1);
  // The files go while the request is held, so the link was made for a file that existed and the
  // failure comes at the transfer.
  for (const path of paths) rmSync(path);
  await waiting.at(-1)?.continue();
  await expect(page.getByText('Could not prepare the download.')).toHaveCount(1);

  await page.getByRole('button', { name: 'Up one folder' }).click();
  await page.getByRole('row', { name: 'coverage.parquet' }).getByRole('button', { name: 'Open' }).click();
  await expect(new DataTable(page).cell(0, 'gene')).toHaveText('GENE1');
});

test('the older page saves and removes an input file, and edits its sample', async ({ page, screens }) => {
  const path = screens.writeFile('anna.vcf', randomVcf({ records: 20 }));
  const { samplePublicId } = await openFile(screens.backend, path);
  await screens.goto(`/sample/${samplePublicId}/qc`);
  await expect(page.locator('app-qc-report')).toContainText('anna.vcf');

  await page.getByRole('link', { name: 'Files' }).click();
  const saved = await screens.savedBy(() => page.getByRole('button', { name: basename(path), exact: true }).click());
  await page.getByRole('button', { name: 'Actions for anna.vcf' }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await expect(page.getByText('Input files')).toBeHidden();
  // The original is read after the removal, so this also fails if removing the entry deletes the
  // file from disk.
  expect(readFileSync(saved)).toEqual(readFileSync(path));

  await screens.goto(`/sample/${samplePublicId}/edit`);
  await expect(page.getByPlaceholder('name', { exact: true })).toHaveValue('anna');
  await page.getByPlaceholder('name', { exact: true }).fill('Anna_1');
  // The new name is not enough: the form stays closed until a project is filled in as well.
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled();
  await page.getByPlaceholder('project').fill('P7');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page).toHaveURL(/\/sample\/\d+\/details$/);
  await expect(page.getByRole('heading', { name: 'Anna_1' })).toBeVisible();
});
