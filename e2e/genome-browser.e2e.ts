/*
 * Tests the embedded genome browser and the remote control of a desktop IGV with reads made on the
 * spot. `plantedCase` writes random bases, plants eight differences in the reads and returns them
 * as labels; `drawnDifferences` reads the same kind of labels back from the canvas, so the two
 * lists can be compared directly. `watchWithToken` gives the page a token and records requests and
 * logs, so that tests can check where the token went. It has to run before the page is opened. The
 * `samtools` program must be installed.
 */
import { execFileSync } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { readFileSync, rmSync, statSync, truncateSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { fastaText, putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { type Screens, test } from './screens.fixture.ts';

const TOKEN = 'the-launch-token';
const BASES = ['A', 'C', 'G', 'T'];
const WINDOW = { start: 1001, length: 120 };
/**
 * Both ends are included, so this is chr1:1001-1120.
 */
const LOCUS = `chr1:${WINDOW.start}-${WINDOW.start + WINDOW.length - 1}`;

/** A folder with reads that differ from a random reference in eight places, as BAM and as CRAM, and a VCF. */
function plantedCase(screens: Screens) {
  const reference = Array.from({ length: 3000 }, () => BASES[randomInt(4)] ?? 'A');
  // Positions count from 1 and array indexes from 0, so position 1001 is element 1000.
  const read = reference.slice(WINDOW.start - 1, WINDOW.start - 1 + WINDOW.length);
  const planted = Array.from({ length: 8 }, (_, nth) => {
    // The first offset lies in 5 to 14, the second in 19 to 28 and the last in 103 to 112. No two
    // can meet, all fit into the 120 bases, and they ascend, which is the order in which the
    // drawing is read.
    const offset = 5 + 14 * nth + randomInt(10);
    // Three other bases remain after the filter, so the draw always hits one; the fallback only
    // satisfies the type. Offset 12 changed to T gives the label "1013T".
    read[offset] = BASES.filter((base) => base !== read[offset])[randomInt(3)] ?? 'N';
    return `${WINDOW.start + offset}${read[offset]}`;
  });
  const fasta = fastaText({ chr1: reference.join('') });
  const records = [1, 2, 3].map(
    (name) => `r${name}\t0\tchr1\t${WINDOW.start}\t60\t${WINDOW.length}M\t*\t0\t0\t${read.join('')}\t*\n`,
  );
  // The first four bases are soft-clipped, so the alignment itself covers only 2000 to 2003. The
  // tests that go to 1990-2030 have this read in view.
  const clipped = `r4\t0\tchr1\t2000\t60\t4S4M\t*\t0\t0\tACGTACGT\t*\n`;
  // The header gives the full length of the chromosome in GRCh38, although the reference written
  // here has just 3000 bases.
  const sam = screens.writeFile('reads.sam', `@SQ\tSN:chr1\tLN:248956422\n${records.join('')}${clipped}`);
  const vcf = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n1\t1050\t.\tA\tC\t.\t.\t.\n';
  const folder = dirname(screens.writeFile('case/calls.vcf', vcf));
  // As NCBI names the chromosome, in GRCh38 and in GRCh37.
  const text = readFileSync(sam, 'utf8');
  // The tab in the pattern matches the name both in the header and in the records, so the two stay
  // consistent.
  const renamed = screens.writeFile('ncbi.sam', text.replaceAll('chr1\t', 'NC_000001.11\t'));
  const older = text.replaceAll('chr1\t', 'NC_000001.10\t').replace('248956422', '249250621');
  // The space and the "#" in the first name need escaping in an address, so a track that loads
  // shows that this was done.
  for (const [name, source] of [
    ['a #1.bam', sam],
    ['b.cram', sam],
    ['ncbi.bam', renamed],
    ['ncbi-37.bam', screens.writeFile('ncbi-37.sam', older)],
  ] as const) {
    // The output format follows from the extension of the name. CRAM stores reads as differences
    // from a reference, which is why one is passed.
    execFileSync('samtools', [
      'view',
      '-T',
      screens.writeFile('reference.fa', fasta),
      '-o',
      join(folder, name),
      source,
    ]);
    execFileSync('samtools', ['index', join(folder, name)]);
  }
  return { folder, fasta, planted };
}

/** The marked bases of a track that shows `WINDOW`, like "1017T", read off its pixels. */
function drawnDifferences(page: Page, trackName: string): Promise<string[]> {
  const track = page.locator('.igv-viewport', { has: page.getByText(trackName, { exact: true }) });
  // The function runs inside the page and cannot see this module, so the window is handed over as
  // an argument.
  return track.evaluate((viewport, { start, length }) => {
    const colors = { '0,200,0': 'A', '0,0,200': 'C', '209,113,5': 'G', '255,0,0': 'T' };
    const canvas = viewport.querySelector('canvas');
    const [view, drawn] = [viewport.getBoundingClientRect(), canvas?.getBoundingClientRect()];
    // Without a canvas the list is empty, and a polling caller tries again.
    if (!canvas || !drawn) return [];
    return Array.from({ length }).flatMap((_, offset) => {
      // Takes the middle of each base. In a view 1200 pixels wide, offset 12 is at 12.5 * 1200 /
      // 120 = 125. The canvas may begin left of the view, so the distance between the two is
      // added.
      const x = view.left - drawn.left + ((offset + 0.5) * view.width) / length;
      // Canvas pixels can be denser than page pixels: at twice the density, 125 becomes 250. One
      // column is read over the full height.
      const column = canvas.getContext('2d')?.getImageData(x * (canvas.width / drawn.width), 0, 1, canvas.height);
      // The commas at both ends make each colour match whole numbers, so 10,200,0 is not taken for
      // 0,200,0.
      const pixels = `,${column?.data.join()},`;
      return Object.entries(colors).flatMap(([rgb, base]) =>
        pixels.includes(`,${rgb},255,`) ? `${start + offset}${base}` : [],
      );
    });
  }, WINDOW);
}

const locusField = (page: Page) => page.locator('.igv-search-input');

/**
 * Returns without waiting for the move, so callers have to poll for what they expect to see.
 */
async function goTo(page: Page, locus: string): Promise<void> {
  await locusField(page).fill(locus);
  await locusField(page).press('Enter');
}

async function openFromSidebar(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Analysis', exact: true }).click();
  await page.getByText(name, { exact: true }).click();
}

async function addTracks(page: Page, ...names: string[]): Promise<void> {
  await page.getByRole('button', { name: '+ Add Track File' }).click();
  for (const name of names) await page.getByRole('checkbox', { name }).check();
  // The digit tells this button from the one that opened the dialog.
  await page.getByRole('button', { name: /^Add \d/ }).click();
}

/** The backend does not ask for it here. Gives everything that the page requests or logs. */
async function watchWithToken(page: Page) {
  // The script takes effect at the next page load, which is why this must come before opening
  // anything.
  await page.addInitScript(
    (headers) => Object.assign(window.mirevoDesktop ?? {}, { getBackendHeaders: async () => headers }),
    { [DESKTOP_TOKEN_HEADER]: TOKEN },
  );
  const seen = { requests: new Map<string, string | undefined>(), log: '' };
  // Playwright gives header names in lower case. A repeated address keeps only the token of its
  // latest request.
  page.on('request', (request) =>
    seen.requests.set(request.url(), request.headers()[DESKTOP_TOKEN_HEADER.toLowerCase()]),
  );
  page.on('console', (message) => (seen.log += message.text()));
  return seen;
}

test('a table row leads to its reads, and BAM and CRAM show each planted base in its colour', async ({
  screens,
  page,
}) => {
  const { folder, fasta, planted } = plantedCase(screens);
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fasta);
  const seen = await watchWithToken(page);
  await screens.open(folder);
  await openFromSidebar(page, 'calls.vcf');
  const table = new DataTable(page);
  await table.waitForWholeFile();

  // The second round takes the same way when the browser has already been opened once.
  for (let visit = 0; visit < 2; visit++) {
    await table.cell(0, 'pos').click();
    await page.getByRole('button', { name: 'Open in IGV' }).click();
    // The variant is at 1050, and the view reaches 20 bases to either side.
    await expect(locusField(page)).toHaveValue('chr1:1,030-1,070');
    await goTo(page, LOCUS);
    await expect.poll(() => drawnDifferences(page, 'a #1.bam')).toEqual(planted);
  }
  await addTracks(page, 'b.cram', 'ncbi.bam');
  await expect.poll(() => drawnDifferences(page, 'b.cram')).toEqual(planted);
  await expect.poll(() => drawnDifferences(page, 'ncbi.bam')).toEqual(planted);

  await page.getByRole('button', { name: 'Remove track' }).first().click();
  await expect(page.locator('.igv-track-label')).toHaveText(['Genes', 'b.cram', 'ncbi.bam']);
  await expect(page.locator('app-igv app-notice')).toHaveCount(0);
  // Every request must stay on this machine, none may carry the token in its address, and those to
  // the backend must send it as a header.
  for (const [url, token] of seen.requests) {
    expect(url).toMatch(/^(blob:)?http:\/\/127\.0\.0\.1:|^data:/);
    expect(url).not.toContain(TOKEN);
    if (url.startsWith(screens.backend.baseUrl)) expect(token, url).toBe(TOKEN);
  }
});

test('what cannot be shown is said, and the token is on no screen and in no log', async ({ screens, page }) => {
  const { folder } = plantedCase(screens);
  const seen = await watchWithToken(page);
  const { samplePublicId } = await screens.open(folder);
  // The file is deleted only after the folder was opened, so the application already knows it when
  // it turns out to be gone.
  rmSync(join(folder, 'calls.vcf'));
  await page.route('**/MANE.*.bb', (route) => route.abort());
  const paths = ['a #1.bam', 'b.cram', 'calls.vcf'].map((name) => `${samplePublicId}/file/${name}`);
  // `URLSearchParams` escapes the names; a bare "#" would cut the address off after "a ".
  await screens.goto(`/igv?${new URLSearchParams({ mztracks: paths.join(), mzlocus: 'chr99:5' })}`);

  await expect(page.locator('app-igv app-notice')).toHaveText([
    /^The reference sequence is not installed\..* not marked, and CRAM files cannot be read\.$/,
    'The genes could not be loaded. Open the genome browser again.',
    'The browser could not go to "chr99:5".',
    '"b.cram" is not shown. A CRAM file needs the reference sequence.',
    '"calls.vcf" is not shown. "calls.vcf" has been moved or deleted.',
  ]);
  await goTo(page, 'chr1:1990-2030');
  await expect.poll(() => seen.log).toContain('No sequence for');
  // The gene is found in lower case, and even though the gene track failed to load.
  await goTo(page, 'hmbs');
  await expect(locusField(page)).toHaveValue(/^chr11:119,08/);

  const notices = page.locator('app-igv app-notice');
  await goTo(page, 'HMBSS');
  // The failed search takes the place of the notice about chr99. The next successful move removes
  // it, which leaves four.
  await expect(notices.nth(2)).toHaveText('No gene is named "HMBSS". Check its symbol, or enter a region.');
  await goTo(page, 'chr1:1990-2030');
  await expect(notices).toHaveCount(4);
  // Beside the reads.
  await page.locator('.igv-viewport', { hasText: 'a #1.bam' }).click({ position: { x: 5, y: 30 } });
  await expect(page.locator('.toast-error')).toHaveCount(0);
  expect(seen.log + [...seen.requests.keys()].join()).not.toContain(TOKEN);
});

test('a row and reads of GRCh37 say so, and a closed IGV tab opens again with its file', async ({ screens, page }) => {
  const header =
    '##fileformat=VCFv4.2\n##contig=<ID=1,length=249250621>\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n';
  // The empty file only reserves a path, which `samtools` then overwrites with a BAM that has a
  // header and no reads.
  const bam = screens.writeFile('old.bam', '');
  execFileSync('samtools', ['view', '-o', bam, screens.writeFile('old.sam', '@SQ\tSN:1\tLN:249250621\n')]);
  execFileSync('samtools', ['index', bam]);
  await screens.open(bam);
  const notices = page.locator('app-igv-viewer app-notice', { hasText: 'GRCh37' });
  await expect(notices).toHaveText([/^"old.bam" is on GRCh37/]);

  await screens.open(screens.writeFile('old.vcf', `${header}1\t1050\t.\tA\tC\t.\t.\t.\n`));
  const table = new DataTable(page);
  await table.waitForWholeFile();
  await table.cell(0, 'pos').click();
  await page.getByRole('button', { name: 'Open in IGV' }).click();
  await expect(notices).toHaveText([/1:1050 comes from a file on GRCh37/, /old.bam/]);

  await page.getByRole('tab', { name: 'IGV' }).click({ button: 'middle' });
  await expect(notices).toHaveCount(0);
  await screens.open(bam);
  // Both notices return, the one about the table row as well as the one about the file.
  await expect(notices).toHaveCount(2);
});

test('a track says that its reads may be missing, or that its targets are on another genome', async ({
  screens,
  page,
}) => {
  const { folder, fasta, planted } = plantedCase(screens);
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fasta);
  const bam = join(folder, 'a #1.bam');
  // A complete BAM ends with an empty BGZF block of 28 bytes. Cutting off just that block keeps
  // every read, and the index made earlier still fits.
  truncateSync(bam, statSync(bam).size - 28);
  writeFileSync(join(folder, 'targets.bed'), 'track name=targets db=hg19\nchr17\t7571719\t7590868\tTP53\n');
  await screens.open(folder);
  await openFromSidebar(page, 'a #1.bam');
  await addTracks(page, 'targets.bed');
  // Keeps the notices that begin with a quoted file name.
  const notices = page.locator('app-igv app-notice', { hasText: /^"/ });
  await expect(notices).toHaveText([
    '"a #1.bam" is cut short, so reads may be missing. Copy or download it again.',
    /^"targets.bed" is on GRCh37\./,
  ]);
  await expect(page.locator('.igv-track-label')).toHaveText(['Genes', 'a #1.bam', 'targets.bed']);

  await addTracks(page, 'ncbi-37.bam');
  await expect(notices.nth(2)).toHaveText(/^"ncbi-37.bam" is on GRCh37\./);
  await goTo(page, LOCUS);
  // The reads are still drawn at the same positions, because a notice about the genome does not
  // stop the track.
  await expect.poll(() => drawnDifferences(page, 'ncbi-37.bam')).toEqual(planted);
  await goTo(page, 'NC_000001.10:5000');
  await expect(page.locator('app-igv app-notice', { hasText: 'could not go to "NC_000001.10:5000"' })).toBeVisible();
});

test('a desktop IGV gets its commands in order, with addresses that open without the token', async ({
  screens,
  page,
}) => {
  const commands: URL[] = [];
  const shown: string[] = [];
  // Plays the desktop IGV: loading adds a track, the command "new" clears them all, and an unknown
  // path is answered with an error.
  await page.route('http://127.0.0.1:60151/**', (route) => {
    const { pathname, searchParams, href } = new URL(route.request().url());
    commands.push(new URL(href));
    if (pathname === '/load') shown.push(searchParams.get('name') ?? '');
    if (pathname === '/execute' && searchParams.get('command') === 'new') shown.length = 0;
    const isKnown = ['/load', '/goto', '/reload', '/execute'].includes(pathname);
    return route.fulfill({ body: isKnown ? 'OK' : `ERROR Unknown command: ${pathname}` });
  });
  await watchWithToken(page);
  const { folder } = plantedCase(screens);
  await screens.open(folder);
  await openFromSidebar(page, 'a #1.bam');
  await page.getByTitle('Toggle embedded vs desktop IGV').click();
  await addTracks(page, 'b.cram', 'calls.vcf');
  await page.getByRole('button', { name: 'Synchronize IGV' }).click();
  await page.getByRole('button', { name: 'Remove track' }).nth(1).click();

  const [bam, cram, vcf] = ['load file,index,name a #1.bam', 'load file,index,name b.cram', 'load file,name calls.vcf'];
  // Writes a command as path, parameter names and track name, as in "load file,index,name b.cram".
  // The addresses themselves are left out.
  const written = ({ pathname, searchParams }: URL) =>
    `${pathname.slice(1)} ${[...searchParams.keys()].join()} ${searchParams.get('name') ?? ''}`.trim();
  const unload = ['new', 'execute command'];
  // Adding sends just the new tracks. Synchronizing and removing both clear everything and load
  // what remains, in the order of the list.
  await expect.poll(() => commands.map(written)).toEqual([cram, vcf, ...unload, bam, cram, vcf, ...unload, bam, vcf]);
  expect(shown).toEqual(['a #1.bam', 'calls.vcf']);
  expect(commands.join()).not.toContain(TOKEN);
  // The last two commands load the BAM and the VCF, so this is the index of the BAM. The request
  // comes from the test process and has no token, yet must return a real index.
  const index = await fetch(commands.at(-2)?.searchParams.get('index') ?? '');
  expect(await index.text()).toMatch(/^BAI/);
});
