/*
 * Drives VCF and BCF files through the application and checks what the screen shows against a
 * second reading of the same file. For most tables that reading comes from bcftools, by way of
 * variantsOf, which yields rows in the form that expectRows compares. Tests of large files set the
 * size limit so low that the user is asked before anything is cached. Those that open a file with
 * openFile run on an installed clock, which expectImport moves forward.
 */
import { readFileSync, truncateSync } from 'node:fs';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import type { GenomicRange } from '#shared/genome-records';
import { writeBed } from '../backend/files/bed/random-bed.fixture.ts';
import { judge } from '../backend/files/vcf/judges.fixture.ts';
import { LOCI, randomVcf, writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test as desktopTest } from './application.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import {
  EVERY_FILE_IS_LARGE,
  expectImport,
  expectRows,
  freshSeed,
  importPill,
  loadRegion,
  openFile,
  shownRows,
} from './local-file.fixture.ts';
import { chooseMenu } from './menu-bar.fixture.ts';
import { test } from './screens.fixture.ts';

const SITE = ['chrom', 'pos', 'ref', 'alt'];

/** One line for each alternate allele, of the records that the options of `bcftools query` select. */
function variantsOf(path: string, ...options: string[]): string[] {
  // The doubled backslash hands bcftools a literal \n, which it turns into the line break itself.
  return judge('bcftools', 'query', '-f', '%CHROM %POS %REF %ALT\\n', ...options, path).flatMap((line) => {
    const [chrom, pos, ref, alts = ''] = line.split(' ');
    // The table has a row for each allele: "chr1 100 G A,T" becomes "chr1 100 G A" and "chr1 100 G
    // T".
    return alts.split(',').map((alt) => `${chrom} ${pos} ${ref} ${alt}`);
  });
}

/**
 * Without an exact match, the label would also find controls whose label merely contains "view".
 */
const showView = (page: Page, label: string) => page.getByLabel('View', { exact: true }).selectOption({ label });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

desktopTest(
  'a VCF from the File menu shows its rows in order, in one tab however often it is opened',
  async ({ mirevo }) => {
    const path = writeRandomVcf(join(mirevo.folder, 'patient.vcf.gz'), { records: 3000, seed: freshSeed() });
    const variants = variantsOf(path);
    const page = await mirevo.start();
    const deleted: string[] = [];
    // Listens before the file is opened, so that no DELETE goes uncounted.
    page.on('requestfinished', (request) => request.method() === 'DELETE' && deleted.push(request.url()));

    mirevo.desktop.answerDialogs(path);
    await chooseMenu(page, 'File', 'Open Genomic File...');
    // The pill counts alleles, not records, so the number comes from variants and can exceed 3000.
    // It is written with English thousands separators.
    await expect(importPill(page)).toHaveText(
      `Loaded ${variants.length.toLocaleString('en')}/${variants.length.toLocaleString('en')}`,
    );
    await expectRows(page, SITE, variants.slice(0, 100));

    await chooseMenu(page, 'File', 'Open Genomic File...');
    // The DELETE shows that the second opening has run its course. Counting tabs before it would
    // prove nothing, since one tab is there from the first opening.
    await expect.poll(() => deleted).toHaveLength(1);
    await expect(page.getByRole('tab', { name: /patient/ })).toHaveCount(1);
    await expect(page.getByLabel('Rows shown')).toContainText(new RegExp(`of\\s+${variants.length}`));

    // A middle click closes the tab.
    await page.getByRole('tab', { name: /patient/ }).click({ button: 'middle' });
    // A set counts different addresses, so a repeated DELETE of the first one would not be enough.
    await expect.poll(() => new Set(deleted).size).toBe(2);
  },
);

desktopTest(
  'a preview asks nothing of the backend, and once remembered opens the next large file unasked',
  async ({ mirevo }) => {
    const write = (name: string) => writeRandomVcf(join(mirevo.folder, name), { seed: freshSeed() });
    const page = await mirevo.start({ files: [write('first.vcf')], env: EVERY_FILE_IS_LARGE });
    const work: string[] = [];
    // Collects the requests whose address ends in one of these three words. The list has to stay
    // empty until the end of the test.
    page.on('request', (request) => /\/(materialize|reindex|regions)$/.test(request.url()) && work.push(request.url()));
    await page.getByLabel('Remember my choice for Medium files').check();
    await button(page, /^Preview only Show/).click();
    // The string is evaluated inside the page, where the mirevoDesktop object lives. Polling
    // allows for a choice that is stored a little after the click.
    await expect
      .poll(() => page.evaluate('mirevoDesktop.getVcfOpenStrategyPreferences()'))
      .toEqual({ MEDIUM: 'PREVIEW_ONLY' });

    // The page and its listener stay in use after this launch, so the check of work at the end
    // covers the second file as well as the first.
    await mirevo.launchAgain({ files: [write('second.vcf')] });
    await expect(page.getByText('Applying your saved choice for medium files.')).toBeVisible();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    expect(work).toEqual([]);
  },
);

test.describe('a file too large to be cached unasked', () => {
  test.use({ backendEnvironment: EVERY_FILE_IS_LARGE });

  test('a filter set while the file is being read holds every match afterwards, with nothing touched', async ({
    page,
    screens,
  }) => {
    const path = writeRandomVcf(join(screens.folder, 'genome.vcf'), { records: 60_000, seed: freshSeed() });
    // One page of matches, from every part of the file but its first rows.
    const matches = variantsOf(path, '-i', 'CHROM!="chr1" && QUAL>1998');
    await openFile(screens, path);
    await expect(new DataTable(page).rows.first()).toBeVisible();

    // However fast the machine reads, the backend stands still from the start of the reading until the filter is set.
    const backend = Number(screens.backend.pid);
    // The request really reaches the backend, and its answer is in hand before the process is
    // stopped. Stopping comes before fulfilling, so the page learns that the reading has begun
    // only once the backend can no longer get on with it.
    await page.route('**/materialize', async (route) => {
      const response = await route.fetch();
      process.kill(backend, 'SIGSTOP');
      await route.fulfill({ response });
    });
    await button(page, /^Load entire file/).click();
    await expect(importPill(page)).toHaveText('Building cache');
    // Asks in the application's own filter language for what the bcftools expression above
    // selects.
    await page.getByPlaceholder('Type filters').fill('chrom <> "chr1" and qual > 1998');
    await page.keyboard.press('Enter');
    await expect(page.locator('app-variants-table-filter-bar')).toContainText('1998');
    // The filter is in place by now, so the reading may go on. The backend cannot answer anything
    // before this signal.
    process.kill(backend, 'SIGCONT');
    // The first rows are on chr1, which the filter excludes, so the preview has no match. The page
    // has to say that this holds for the first rows and not for the whole file.
    await expect(page.getByText(/^No match in the first [\d,]+ rows/)).toBeVisible();
    await expect(page.getByText('only to the first rows')).toBeVisible();

    // From here the test leaves the filter alone. The matches must appear by themselves once the
    // cache is complete.
    await expectImport(page, /^Loaded/);
    await expectRows(page, SITE, matches);
  });

  for (const chrPrefix of [true, false]) {
    test(`a large VCF that writes "${chrPrefix ? 'chr' : ''}17" is browsed by gene and region, then loaded`, async ({
      page,
      screens,
    }) => {
      const path = writeRandomVcf(join(screens.folder, 'large.vcf.gz'), { records: 360, chrPrefix, seed: freshSeed() });
      // Selects with the chromosome name as the file writes it. An overlap of 1 also takes records
      // that begin before the range but reach into it with their reference allele, where 0 would
      // look at the position alone.
      const within = (range: string) =>
        variantsOf(path, '-t', `${chrPrefix ? 'chr' : ''}${range}`, '--targets-overlap', '1');
      await openFile(screens, path);

      // Annotating needs the whole file. The button stays disabled until the full load further
      // down, where it is checked again.
      await expect(button(page, 'Annotate')).toBeDisabled();
      await button(page, /^Index for region browsing/).click();
      await expectImport(page, 'Indexed');
      await loadRegion(page, 'BRCA1');
      const { gene } = await screens.backend.get<{ gene: GenomicRange }>('/api-x/v1/genes/BRCA1');
      await expectRows(page, SITE, within(`17:${gene.start}-${gene.end}`));

      // From one record's position to another's: both ends belong to the region.
      const positions = within(`13:${LOCI[3]?.start}-`).map((variant) => variant.split(' ')[1]);
      // These are the sixth and the twenty-first entry of the list, so the range has records on
      // both sides of it and some within. A record with several alleles appears in the list once
      // for each.
      const range = `13:${positions[5]}-${positions[20]}`;
      // The region is typed with "chr" in both runs, so a file that writes plain "13" has to be
      // matched as well.
      await loadRegion(page, `chr${range}`);
      await expectRows(page, SITE, within(range));

      // The tab comes back with its region, and does not ask again.
      await screens.open(writeBed(join(screens.folder, 'other.bed'), [['chr1', 1, 2]]));
      // Waits until the other file's editor is on screen. Otherwise the click on the first tab
      // could come before that tab was ever left.
      await expect(page.locator('app-workspace-local-bed-editor')).toBeVisible();
      await page.getByRole('tab', { name: /large/ }).click();
      // The line with the region and its row count must be back without anything being typed.
      await expect(page.getByText(`chr${range} (${within(range).length} rows)`)).toBeVisible();
      await button(page, 'Load full file').click();
      await expectImport(page, /^Loaded/);
      await expect(importPill(page)).toHaveAttribute('data-tone', 'loaded');
      await expect(button(page, 'Annotate')).toBeEnabled();
      await expectRows(page, SITE, variantsOf(path).slice(0, 100));
    });
  }

  test('the export of a preview asks first, and writes as many rows as it said', async ({ page, screens }) => {
    const path = writeRandomVcf(join(screens.folder, 'genome.vcf'), { records: 5000, seed: freshSeed() });
    await openFile(screens, path);
    await button(page, /^Preview only Show/).click();
    await expect(page.getByText('The table holds only the first rows of the file.')).toBeVisible();

    await button(page, 'Export').click();
    await page.getByRole('menuitem', { name: 'Export all pages' }).click();
    await button(page, /CSV/).click();
    const confirm = button(page, /^Export [\d,]+ rows/);
    // Drops everything but digits, so "Export 1,000 rows" gives 1000.
    const promised = Number((await confirm.innerText()).replace(/\D/g, ''));
    const saved = await screens.savedBy(() => confirm.click());
    await expect(page.getByText('Export saved')).toBeVisible();
    // The extra line is the header. Trimming the end first keeps a final line break from counting
    // as another line.
    expect(readFileSync(saved, 'utf8').trimEnd().split('\n')).toHaveLength(promised + 1);
    // The file has 5000 records, so a smaller number shows that the preview was exported and not
    // the whole file.
    expect(promised).toBeLessThan(5000);
  });
});

test('a VCF from the start page is annotated, and comes back with its columns from the recent files', async ({
  page,
  screens,
}) => {
  await openFile(screens, writeRandomVcf(join(screens.folder, 'patient.vcf'), { seed: freshSeed() }));
  // Each round moves the page's clock by two seconds and looks only briefly, so pauses between
  // polls do not cost real time.
  const expectGenes = () =>
    expect(async () => {
      await page.clock.fastForward(2000);
      await expect(page.locator('app-grid-row').first()).toContainText('MTHFR', { timeout: 500 });
    }).toPass();

  await button(page, 'Annotate').click();
  // The dialog's button bears the same name as the one that opened it, so the search is confined
  // to the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Annotate' }).click();
  await expectGenes();

  await page.getByRole('link', { name: 'Mirevo' }).click();
  await button(page, /^patient\.vcf/).click();
  // The genes must show up again without a second annotation being started.
  await expectGenes();
  await button(page, 'Annotate').click();
  await expect(page.getByRole('dialog').getByText('Already applied')).toHaveCount(2);
});

test('a GRCh37 file that names no genome gets its genes once the user has said so', async ({ page, screens }) => {
  // Neither a contig nor a reference line is given, so nothing in the header tells which genome
  // was used.
  const header = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';
  await screens.open(screens.writeFile('old.vcf', `${header}17\t7578406\t.\tC\tT\t.\t.\t.\n`));
  const table = new DataTable(page);
  await table.waitForWholeFile();
  const details = page.locator('app-variants-table-right-panel');
  // Called once before and once after the choice of genome, since the details are opened anew for
  // the second look.
  const showDetails = async () => {
    await table.cell(0, 'pos').click();
    await button(page, 'Show Details').click();
  };
  await showDetails();
  await expect(details).toContainText('does not say which genome');
  await expect(page.getByText('Assembly: GRCh38 (assumed)')).toBeVisible();

  await button(page, 'Annotate').click();
  await button(page, 'hg19 / GRCh37').click();
  await expect(page.getByRole('dialog')).toContainText('This file is hg19');
  await page.keyboard.press('Escape');
  await expect(page.getByLabel('Genome build')).toHaveValue('hg19');
  await showDetails();
  // TP53 lies on the reverse strand, so C>T in the file reads as G>A in the transcript. The s flag
  // lets the pattern run across line breaks.
  await expect(details).toContainText(/TP53.*c\.524G>A/s);
  // Comes after the gene has been found, because an empty panel would pass this check too.
  await expect(details).not.toContainText('does not say which genome');
  await expect(page.getByText('Assembly: GRCh37')).toBeVisible();
});

test('a BCF shows the same table and statistics as the VCF that it was made from', async ({ page, screens }) => {
  const vcf = writeRandomVcf(join(screens.folder, 'text.vcf'), { records: 2000, seed: freshSeed() });
  const bcf = join(screens.folder, 'binary.bcf');
  judge('bcftools', 'view', '-Ob', '-o', bcf, vcf);

  const seen = [];
  // The keys are the headings to expect: binary.bcf is shown under the name binary.vcf.
  for (const [name, path] of Object.entries({ 'text.vcf': vcf, 'binary.vcf': bcf })) {
    await screens.open(path);
    await expect(page.getByRole('heading', { name })).toBeVisible();
    await expect(importPill(page)).toHaveAttribute('data-tone', 'loaded');
    // Both files are held against the text VCF, so a mistake common to both tables would still be
    // noticed.
    await expectRows(page, SITE, variantsOf(vcf).slice(0, 100));
    const rows = await shownRows(page, ['id', 'qual', 'filter']);
    await showView(page, 'Statistics');
    // Waiting for the total keeps the text below from being taken before the statistics are there.
    await expect(page.getByText('Total Variants').locator('+ dd')).toHaveText('2,000');
    seen.push({ rows, statistics: await page.locator('app-vcf-statistics-view').innerText() });
  }
  expect(seen[1]).toEqual(seen[0]);
});

test('a damaged VCF shows every row or says what is wrong', async ({ page, screens }) => {
  // With no multiallelic records, each record is one row and the counts below are exact. The
  // shared seed gives every damaged file the same content.
  const options = { records: 6000, multiAllelic: 0, seed: freshSeed() };
  const cut = writeRandomVcf(join(screens.folder, 'cut.vcf.gz'), options);
  truncateSync(cut, Math.floor(readFileSync(cut).length * 0.8));
  const lines = randomVcf(options).split('\n');
  // One record is replaced by a line of two columns, which leaves 5,999 of the 6,000.
  const short = screens.writeFile('short.vcf', lines.with(5000, 'chrX\tnowhere').join('\n'));
  const wholeLines = lines.slice(0, 4000).join('\n');
  const cutInLine = screens.writeFile('cut-in-line.vcf', wholeLines.slice(0, wholeLines.lastIndexOf('\t')));
  // Latin-1 writes é as the single byte E9, which is not valid UTF-8 by itself. All 6,000 rows
  // must load nevertheless.
  const latin = screens.writeFile('latin.vcf', Buffer.from(lines.join('\n').replaceAll('Brien', 'Brié'), 'latin1'));

  // A file that breaks off has to fail with a reason, whereas the files in the next loop load with
  // a warning.
  for (const [path, reason] of [
    [cut, /cut short|incomplete|ends/i],
    [cutInLine, /line 4,000 breaks off: the file is cut short/i],
  ] as const) {
    await screens.open(path);
    await expect(page.locator('app-local-vcf-status-bar').getByRole('alert')).toContainText(reason);
    await expect(importPill(page)).toContainText('Cache failed');
  }
  for (const [path, loaded, warning] of [
    [short, /Loaded 5,999\/5,999\s*1 warning/, /lack columns.*"chrX nowhere"/],
    [latin, /Loaded 6,000\/6,000\s*1 warning/, /UTF-8/],
  ] as const) {
    await screens.open(path);
    await expect(importPill(page)).toHaveText(loaded);
    await expect(importPill(page)).toHaveAttribute('title', warning);
  }
});

test('the raw views show markup as text, and the search walks to matches far out of sight', async ({
  page,
  screens,
}) => {
  // Has no blank, tab or semicolon, so it remains a single value within the INFO column.
  const markup = 'see<img/src=x>';
  const lines = randomVcf({ seed: freshSeed() }).trimEnd().split('\n');
  // Puts the markup at the end of INFO in two lines far apart, just before the FORMAT column.
  const marked = lines.map((line, at) =>
    [30, 210].includes(at) ? line.replace('\tGT:', `;NOTE2=${markup}\tGT:`) : line,
  );
  // The new header line goes second, because the fileformat line has to stay first.
  await screens.open(screens.writeFile('odd.vcf', `${marked.toSpliced(1, 0, `##note=${markup}`).join('\n')}\n`));
  await expect(importPill(page)).toHaveAttribute('data-tone', 'loaded');

  await showView(page, 'Header');
  await expect(page.getByRole('cell', { name: markup })).toBeVisible();

  await showView(page, 'Raw body');
  // Capitals show that the search ignores case. It finds two matches, as the one in the header is
  // not part of the body.
  await page.getByPlaceholder('Find in text…').fill(markup.toUpperCase());
  const status = page.getByRole('search').getByRole('status');
  await expect(status).toHaveText('1 / 2');
  // Enter goes on to the second match and then wraps round to the first.
  for (const counter of ['2 / 2', '1 / 2']) {
    await page.keyboard.press('Enter');
    await expect(status).toHaveText(counter);
    await expect(page.locator('mark[aria-current]')).toHaveText(markup);
    await expect(page.locator('mark[aria-current]')).toBeInViewport();
  }
  // An img element here would mean that the file's text had been parsed as HTML.
  await expect(page.getByRole('tabpanel').locator('img')).toHaveCount(0);
});
