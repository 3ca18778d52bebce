/*
 * Tests the viewers for copy ratios, sex metrics and coverage with small files whose right figures
 * are known. Each test writes its files into folders, opens one folder in the page and, where
 * samples are compared, opens the others only in the backend, so that the page can add them from
 * its dialog. The helpers open a file's tab, add samples and drag the mouse. Expected values are
 * worked out from the same numbers that were written, or stand in the test as plain text.
 */
import { dirname } from 'node:path';
import { gzipSync } from 'node:zlib';
import { expect, type Locator, type Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { openFolder } from '../backend/samples/open.fixture.ts';
import { seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { type Bin, writeBigWig } from './big-wig.fixture.ts';
import { test } from './screens.fixture.ts';

async function openTab(page: Page, fileName: string): Promise<void> {
  await page.getByRole('button', { name: 'Analysis', exact: true }).click();
  await page.getByText(fileName, { exact: true }).click();
}

/**
 * The names are matched as parts of the checkbox labels, so a name must not occur within that of
 * another sample.
 */
async function addSamples(page: Page, ...names: string[]): Promise<void> {
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  for (const name of names) await page.getByRole('dialog').getByRole('checkbox', { name }).check();
  await page.getByRole('button', { name: 'Proceed with' }).click();
}

/** Between two fractions of the element's width. */
async function dragAcross(element: Locator, from: number, to: number): Promise<void> {
  // Fractions above 1 end outside the element: from 0.5 to 9 on a dot 10 pixels wide is a drag of
  // 85 pixels from its centre. An element without a box counts as zero in place and size.
  const { x = 0, y = 0, width = 0, height = 0 } = (await element.boundingBox()) ?? {};
  const { mouse } = element.page();
  await mouse.move(x + from * width, y + height / 2);
  await mouse.down();
  // The steps send moves in between, so the page sees a drag and not one jump.
  await mouse.move(x + to * width, y + height / 2, { steps: 3 });
  await mouse.up();
}

test('the means of a brushed loss are those of the files, also when a sample left during the load', async ({
  page,
  screens,
}) => {
  const random = seededRandom(17);
  // The brush will end in the gaps between the bins, which no rounding to pixels can leave. Every file of ratios has one
  // below 0.
  const binsWith = (loss: number) =>
    Array.from({ length: 20 }, (_, index): Bin => {
      // Each bin covers 1000 bases and is followed by a gap of 1000. Bin 4 ends at 7,669,500 and
      // bin 5 starts at 7,670,500; bin 9 ends at 7,679,500 and bin 10 starts at 7,680,500.
      const start = 7_660_500 + index * 2000;
      const change = index === 19 ? -0.5 : index >= 5 && index < 10 ? loss : 0;
      // Steps of 1/64 are exact in the 32-bit floats of a bigWig, so reading the file gives back
      // the same numbers. The noise is at most 0.125 and leaves the last bin below 0.
      return [start, start + 1000, change + Math.round(random() * 8) / 64];
    });
  // The Aunt has only bins 12 to 19, which begin at 7,684,500. None of them lies in the brushed
  // region, so her row shows a dash.
  const bins = { Child: binsWith(-1), Mother: binsWith(0), Father: binsWith(0), Aunt: binsWith(0).slice(12) };
  // The empty note is written only to create the folder and learn its path.
  const folderOf = (name: string) => dirname(screens.writeFile(`${name}/notes.txt`, ''));
  for (const [name, values] of Object.entries(bins)) {
    // The Mother's file calls the chromosome 17 and the others chr17; both have to be found.
    writeBigWig(`${folderOf(name)}/${name}.hg38.cnvkit-nf.bw`, name === 'Mother' ? '17' : 'chr17', values);
    if (name !== 'Child') await openFolder(screens.backend, folderOf(name));
  }
  await screens.open(folderOf('Child'));
  await openTab(page, 'Child.hg38.cnvkit-nf.bw');
  await expect(page.getByText('No log2 data in this region.')).toBeVisible();

  const search = page.getByPlaceholder('Gene or chr1:100-200');
  await search.fill('TP5');
  await page.getByRole('option', { name: /^TP53 / }).click();
  await expect(page.getByLabel('Locus')).toContainText('chr17:7,65');
  await search.fill('chr17:7660000-7700000');
  await search.press('Enter');

  const father = Promise.withResolvers<void>();
  // Holds back the requests for the Father's file until he has been removed, so his answer arrives
  // for a sample that is gone. The route has to be in place before the samples are added.
  await page.route('**/presign/**/Father*', (route) => father.promise.then(() => route.continue()));
  await addSamples(page, 'Mother', 'Father', 'Aunt');
  await page.getByRole('button', { name: 'Menu of Father' }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  father.resolve();

  await page.keyboard.down('Shift');
  // The view spans 40,000 bases from 7,660,000, so this brush runs from 7,670,000 to 7,680,000 and
  // takes in bins 5 to 9. Both ends lie 500 bases from the nearest bin.
  await dragAcross(page.getByRole('img', { name: 'Log2 copy ratios' }), 0.25, 0.5);
  await page.keyboard.up('Shift');
  // Indexes 5 to 9 are the brushed bins. The Child's mean brings its own minus sign, while the
  // Mother's is 0 or more and gets a plus in the expected text.
  const meanOf = (values: Bin[]) => values.slice(5, 10).reduce((sum, [, , value]) => sum + value, 0) / 5;
  const analysis = page.locator('app-cnv-region-analysis');
  await expect(analysis.locator('tbody tr')).toHaveText([
    `${meanOf(bins.Child).toFixed(2)} Child.hg38.cnvkit-nf.bw`,
    `+${meanOf(bins.Mother).toFixed(2)} Mother`,
    '— Aunt',
  ]);
  // The first and the last exon of TP53 lie outside the brush and are not listed.
  await expect(analysis.getByRole('listitem')).toHaveText(['TP53Exons: 2, 3, 4, 5, 6, 7, 8, 9, 10']);
});

test('a dot is selected by a click, not by a pan; a missing metric or file gives no dot', async ({ page, screens }) => {
  const folderWith = (name: string, stats: object) =>
    dirname(screens.writeFile(`${name}/${name}.sexcov.json`, JSON.stringify(stats)));
  await openFolder(
    screens.backend,
    folderWith('Mother', { xratio: 0.05, yratio: null, xmap: 9, xheterozygosity: 0.6 }),
  );
  await openFolder(screens.backend, dirname(screens.writeFile('Father/notes.txt', '')));
  await screens.open(folderWith('Child', { name: 'Kid', xratio: 0.025, yratio: 0.002, xmap: 5, xheterozygosity: 0 }));
  await openTab(page, 'Child.sexcov.json');
  await addSamples(page, 'Mother', 'Father');
  await expect(page.getByRole('alert').filter({ hasText: 'Father.sexcov.json' })).toBeVisible();
  // Mother and Child have both metrics here. The Child's heterozygosity of 0 is a value and has to
  // give a dot.
  await expect(page.getByRole('img', { name: 'xheterozygosity against xmap' }).locator('circle')).toHaveCount(2);

  const dot = page.getByRole('img', { name: 'yratio against xratio' }).locator('circle');
  // The Mother's yratio is null and the Father has no file, so one dot remains. Its label is the
  // name inside the file, not that of the folder.
  await expect(dot).toHaveText(['Kid']);
  const home = (await dot.getAttribute('cx')) ?? '';
  // The drag begins on the dot itself. It has to move the plot, and the hint to click a dot must
  // still be there afterwards.
  await dragAcross(dot, 0.5, 9);
  await expect(dot).not.toHaveAttribute('cx', home);
  await expect(page.getByText('Click a dot or sample row')).toBeVisible();
  await page.getByRole('button', { name: 'Reset Zoom' }).click();
  await expect(dot).toHaveAttribute('cx', home);
  await dot.click();
  // A metric that the file lacks shows a dash, while a measured 0 shows as 0.0000.
  await expect(page.getByRole('definition')).toHaveText(['Kid', '0.0250', '0.0020', '5', '—', '0.0000', '—', '—']);
});

test('coverage files of one name each show their own figures, on the screen and in the export', async ({
  page,
  screens,
}) => {
  const percents = { child: 99.96, mother: 12.35 };
  for (const [who, percent] of Object.entries(percents)) {
    const depths = { 10: 100, 20: percent };
    const exons = [{ exon_number: 1, chrom: 'chr12', start: 100, end: 200, coverage: depths }];
    const entries = ['PAH', 'TTN'].map((gene) => ({ gene, transcript_id: 'T1', transcript_coverage: depths, exons }));
    // Both files have the same name and differ only by folder, so a tab known by its file name
    // alone would show the wrong figures.
    screens.writeFile(`Trio/${who}/coverage-per-transcript.json.gz`, gzipSync(JSON.stringify(entries)));
  }
  await screens.open(dirname(screens.writeFile('Trio/notes.txt', '')));

  for (const [who, percent, text] of [
    ['child', percents.child, '100%'],
    ['mother', percents.mother, '12.4%'],
  ] as const) {
    await page.getByRole('button', { name: 'Analysis', exact: true }).click();
    await page.locator('app-sidebar-explorer').getByText(`${who}/coverage-per-transcript.json.gz`).click();
    // Two transcripts with two bars each. The files give no coding coverage, so every second bar
    // has only the percent sign. The screen rounds to one decimal: 99.96 becomes 100 and 12.35
    // becomes 12.4.
    await expect(page.locator('app-coverage-bar')).toHaveText([text, '%', text, '%']);
    await page.getByRole('button', { name: 'Exons of PAH' }).click();
    // The export keeps the figures unrounded. Only PAH was unfolded, so only PAH has an exon row.
    expect(
      await readSheet(await screens.savedBy(() => page.getByRole('button', { name: 'Export XLSX' }).click())),
    ).toEqual([
      ['Gene', 'Transcript', 'Exon', 'Position', 'Transcript Coverage %', 'CDS Coverage %'],
      ['PAH', 'T1', null, null, percent, null],
      ['PAH', 'T1', 1, 'chr12:100-200', percent, null],
      ['TTN', 'T1', null, null, percent, null],
    ]);
  }
});

test('a coverage tab keeps its gene panel and filters while an exon is shown in IGV', async ({ page, screens }) => {
  const depths = { 20: 99 };
  const exons = [{ exon_number: 1, chrom: 'chr12', start: 100, end: 200, coverage: depths }];
  const entries = ['PAH', 'TTN'].map((gene) => ({ gene, transcript_id: 'T1', transcript_coverage: depths, exons }));
  const name = 'coverage-per-transcript.json.gz';
  await screens.open(dirname(screens.writeFile(`Kid/${name}`, gzipSync(JSON.stringify(entries)))));
  await openTab(page, name);
  const button = (name: string) => page.getByRole('button', { name });
  await button('Select gene panel…').click();
  await button('Bulk Paste').click();
  await page.getByLabel('Paste multiple').fill('PAH');
  await button('Parse & Resolve Terms').click();
  await expect(page.getByLabel('Paste multiple')).toBeHidden();
  await button('Apply').click();
  // The dialog asks for the genes' other names before it closes, and gives the focus back only then.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Typed key by key, so the field also passes through the unfinished 97. on its way and must not
  // lose the point.
  await page.getByLabel('CDS coverage in percent').pressSequentially('97.5');
  await button('Exons of PAH').click();
  // A locator searches anew at each use, so it also finds the row after the tab was left and
  // reopened.
  const exonInIgv = page.getByRole('row', { name: 'Exon 1' }).getByRole('button', { name: 'IGV' });
  await exonInIgv.click();
  await expect(page.locator('.igv-search-input')).toHaveValue('chr12:100-200');

  await page.getByRole('tab', { name: 'Overview' }).click();
  await page.getByRole('tab', { name }).click();
  await expect(page.getByText('Viewing 1 of 2 transcripts')).toBeVisible();
  await expect(page.getByLabel('CDS coverage in percent')).toHaveValue('97.5');

  // Answers in place of a desktop IGV, so none has to run. It has to be set before the click that
  // sends the request.
  await page.route('http://127.0.0.1:60151/**', (route) => route.fulfill());
  await page.getByTitle('Toggle embedded vs desktop IGV').click();
  // PAH is not unfolded again before this click, so its exon row has to have stayed open too.
  await Promise.all([page.waitForRequest('http://127.0.0.1:60151/goto?locus=chr12%3A100-200'), exonInIgv.click()]);
});
