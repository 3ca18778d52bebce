/*
 * Opens small files in many dialects, then larger plain and compressed ones, through a running
 * backend, and compares status, columns and rows with what was written. The tests share one
 * backend and its files directory, so each file has a name of its own. Regions of a compressed
 * file are judged by the tabix program, which must be installed.
 */
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { copyFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { IMPORT_PATHS } from '#shared/api/imports';
import type { RegionScope } from '#shared/local-import';
import { startTestBackend } from '../../backend.fixture.ts';
import { openFile, settledStatus, tableOf } from '../../samples/open.fixture.ts';
import { randomIntervals, writeBed } from './random-bed.fixture.ts';

/**
 * Low enough that the 40,000 lines of the large plain file pass it, while the dialect samples stay
 * far below.
 */
const LARGE_BYTES = 100_000;
const backend = await startTestBackend({ tierBytes: { MEDIUM: LARGE_BYTES, LARGE: Infinity, HUGE: Infinity } });
after(() => backend.close());

/**
 * Bundles what a test needs for one import: posting to its parts, waiting for a settled status,
 * and reading its table.
 */
async function open(path: string) {
  const { importId, statusUrl, fileLocation } = await openFile(backend, path);
  const post = <Answer>(part: string, body = {}) =>
    backend.post<Answer>(`${IMPORT_PATHS.bed}/${importId}/${part}`, body);
  return { post, status: () => settledStatus(backend, statusUrl), ...tableOf(backend, fileLocation) };
}

function openText(name: string, text: string) {
  writeFileSync(join(backend.filesDir, name), text);
  return open(join(backend.filesDir, name));
}

/**
 * The fourth entry holds the column names after the first three, separated by blanks. Rows are
 * expected as typed values, with null for a missing one.
 */
const dialects: [name: string, text: string, profile: string, further: string, rows: unknown[][]][] = [
  ['plain.bed', '\ufeffbrowser hide\r\n# note\r\n\r\n1 5 10\r\n', 'BED3', '', [['1', 5, 10]]],
  ['edited.bed', 'chr1 \t5\t10 \t TP53\n', 'BED4', 'name', [['chr1', 5, 10, 'TP53']]],
  ['from-r.bed', 'chr1\t1e+05\t1.5e+05\n', 'BED3', '', [['chr1', 100_000, 150_000]]],
  [
    'from-a-spreadsheet.bed',
    '"chr1"\t5\t10\t"the ""first"", exon"\n',
    'BED4',
    'name',
    [['chr1', 5, 10, 'the "first", exon']],
  ],
  ['quoted-by-r.bed', '"chr1" 5 10 "TP53"\n', 'BED4', 'name', [['chr1', 5, 10, 'TP53']]],
  ['own-words.bed', 'seq\tfrom\tto\tgene\n1\t5\t10\tTP53\n', 'BED3+1', 'gene', [['1', 5, 10, 'TP53']]],
  [
    'named.bedpe',
    '#chr1\tstart1\tend1\tchr2\tstart2\tend2\n1\t5\t10\t2\t1e+05\t100001\n',
    'BEDPE',
    'chr2 start2 end2',
    [['1', 5, 10, '2', 100_000, 100_001]],
  ],
  ['empty.bed', '# no calls\n', 'BED3', '', []],
  [
    'genes.bed',
    'chr1\t5\t99\tmy gene\t0\t+\t7\t90\t255,0,0\t2\t10,20,\t0,74,\ntrack2\t1\t2\t.\n',
    'BED12',
    'name score strand thickStart thickEnd itemRgb blockCount blockSizes blockStarts',
    [
      ['chr1', 5, 99, 'my gene', 0, '+', 7, 90, '255,0,0', 2, '10,20,', '0,74,'],
      ['track2', 1, 2, ...Array(9).fill(null)],
    ],
  ],
  [
    'cnv.bed',
    'chr1\t5\t10\tloss\t-0.58\t1.5\tPASS\n',
    'BED5+2',
    'name score column_6 column_7',
    [['chr1', 5, 10, 'loss', -0.58, 1.5, 'PASS']],
  ],
  [
    'named.bed',
    'chrom\tstart\tend\tgene\tlog2 ratio\nchr1\t5\t10\tTP53\t1e-3\n',
    'BED3+2',
    'gene log2_ratio',
    [['chr1', 5, 10, 'TP53', 0.001]],
  ],
  [
    'depth.txt',
    'track type=bedGraph\nchr1\t5\t10\t2.5\nchr1\t10\t15\tnan\n',
    'bedGraph',
    'value',
    [
      ['chr1', 5, 10, 2.5],
      ['chr1', 10, 15, null],
    ],
  ],
  [
    'a.narrowPeak',
    'chr1\t5\t10\tp\t9\t.\t5.5\t-1\t3\t2\n',
    'narrowPeak',
    'name score strand signalValue pValue qValue peak',
    [['chr1', 5, 10, 'p', 9, null, 5.5, -1, 3, 2]],
  ],
  [
    'pairs.bedpe',
    '.\t-1\t-1\tchr2\t5\t10\tbnd\t30\t.\t-\n',
    'BEDPE',
    'chrom2 chromStart2 chromEnd2 name score strand strand2',
    [[null, -1, -1, 'chr2', 5, 10, 'bnd', 30, null, '-']],
  ],
];

for (const [name, text, profile, further, rows] of dialects) {
  test(`${name} is read as ${profile}`, async () => {
    const bed = await openText(name, text);
    assert.partialDeepStrictEqual(await bed.status(), { state: 'READY', profile, estimatedIntervalCount: rows.length });
    const keys = (await bed.config()).columns.map((column) => column.name);
    // The trim takes off the blank that is left when a file has just the three leading columns.
    assert.equal(keys.join(' '), `chrom chromStart chromEnd ${further}`.trim());
    assert.deepEqual(await bed.rows(), rows);
  });
}

test('a line that is no interval is left out and named, and fails the file where it breaks off or comes first', async () => {
  // In turn: no end, an end that is a fraction, an end before its start, and no chromosome. The
  // last keeps its leading tab, without which 5 would be read as the chromosome.
  const broken = ['chr1\t20', 'chr1\t20\t20.5', 'chr1\t20\t19', '\t5\t10\t20'];
  const bed = await openText('broken.bed', `# a\nchr1\t5\t10\n${broken.join('\n')}\nchr1\t30\t40\n`);
  const { state, warnings } = await bed.status();
  assert.equal(state, 'READY');
  // Cells are joined by blanks in the warning, so the line without a chromosome begins with one.
  assert.match(String(warnings), /left out: "chr1 20", "chr1 20 20.5", "chr1 20 19", " 5 10 20"/);
  assert.deepEqual(await bed.rows(), [
    ['chr1', 5, 10],
    ['chr1', 30, 40],
  ]);

  // The last line has no line end, so it counts as broken off and fails the import, where the same
  // line inside the file would just be left out.
  const cut = await (await openText('cut.bed', 'chr1\t5\t10\nchr1\t2')).status();
  assert.equal(cut.state, 'FAILED');
  assert.match(cut.message ?? '', /^Line 2 does not begin with a chromosome/);
  await assert.rejects(openText('first.bed', '# a\nchr1\t1,000\t2,000\n'), /400: Line 2 does not begin/);
  // Split at newlines, this is one line that begins like an interval, so it passes as a BED file
  // until the check for lone carriage returns.
  await assert.rejects(openText('mac.bed', 'chr1\t5\t10\ta\rchr1\t20\t30\tb\r'), /carriage return/);
});

test('a large plain file waits to be asked, and values that outgrow their column are reported', async () => {
  const lines = randomIntervals({ count: 40_000 });
  // The odd line comes last, past the sample from which the columns are judged. Within the sample,
  // its 1.5 would have made the score a FLOAT, and its seventh cell would have added a column.
  const bed = await open(
    writeBed(join(backend.filesDir, 'large.bed'), [...lines, ['chrY', 1, 2, 'odd', 1.5, '+', 'more']]),
  );
  // Nothing is loaded until the materialize request below, hence no cache yet.
  assert.partialDeepStrictEqual(await bed.status(), { state: 'PREVIEW_ONLY', cacheReady: false });

  await bed.post('materialize');
  const { state, warnings } = await bed.status();
  assert.equal(state, 'READY');
  assert.match(warnings?.join() ?? '', /more than the 6 columns.*"score" are not whole numbers/);
  // The score 1.5 does not fit the whole-number column and turns into null, and the seventh cell
  // is dropped. The row itself stays.
  assert.deepEqual(await bed.rows({ offset: 35_000 }), [...lines.slice(35_000), ['chrY', 1, 2, 'odd', null, '+']]);
});

test('regions of a large compressed file equal those of tabix, by either index and from the cache', async () => {
  // The names lack "chr" while the regions are asked for as chr17, so this also covers the
  // matching of the two spellings.
  const lines = randomIntervals({ count: 6000, chrPrefix: false });
  const unindexed = writeBed(join(backend.filesDir, 'unindexed.bed.gz'), lines, '#comment\n');
  const indexed = join(backend.filesDir, 'indexed.bed.gz');
  // Two files with the same content, of which just the copy gets an index from tabix. Both must
  // give the same regions.
  copyFileSync(unindexed, indexed);
  execFileSync('tabix', ['-p', 'bed', indexed]);

  const [, first = 0, last = 0] = lines[4500] ?? [];
  // Single bases on either side of both ends of one interval, where an offset by one would show,
  // and then a range wide enough for many rows.
  const regions = [
    [first - 1, first],
    [first, first + 1],
    [last - 1, last],
    [last, last + 1],
    [0, 80_000_000],
  ] as const;

  async function compare(bed: Awaited<ReturnType<typeof open>>) {
    for (const [start, end] of regions) {
      const scope = await bed.post<RegionScope>('regions', { chromosome: 'chr17', start, end });
      const rows = await tableOf(backend, scope.databaseId).rows();
      // Regions here count from 0 and exclude their end, while tabix counts from 1 and includes
      // it. Start 4 and end 5 are thus asked for as 5-5.
      const judged = execFileSync('tabix', [indexed, `17:${start + 1}-${end}`]).toString();
      assert.equal(rows.map((row) => `${row.join('\t')}\n`).join(''), judged, `${start}-${end}`);
    }
  }

  // Each file is compared twice, first through its index and then, after materialize, from the
  // loaded table.
  for (const path of [indexed, unindexed]) {
    const bed = await open(path);
    assert.partialDeepStrictEqual(await bed.status(), { state: 'INDEXED_READY', accessMode: 'INDEXED_REGION' });
    await compare(bed);
    await bed.post('materialize');
    assert.equal((await bed.status()).state, 'READY');
    await compare(bed);
  }
});

test('an unsorted file cannot be indexed and says so', async () => {
  // Reversed lines run against the order by position that an index relies on.
  const bed = await open(
    writeBed(join(backend.filesDir, 'unsorted.bed.gz'), randomIntervals({ count: 6000 }).reverse()),
  );
  const { state, indexStatus } = await bed.status();
  assert.equal(state, 'INDEXING_FAILED');
  assert.match(indexStatus?.message ?? '', /sorted/);
});
