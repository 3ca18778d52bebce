/*
 * Takes files that are not loaded on opening through preview, index and full cache, and compares
 * their regions with what tabix finds. The tests share one backend and its folder, so each writes
 * files under names of its own. `summary` turns a status into one line to compare each step with.
 * `assertRegions` holds one set of tabix results against the raw lines, the rows and the row
 * count, whichever way the regions are read.
 */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { LocalImportStatus, VcfRawBody, VcfStats } from '#shared/local-import';
import { startTestBackend } from '../../backend.fixture.ts';
import { compressBlocks, END_BLOCK } from '../compression/bgzf.ts';
import { fromSpreadsheet, judge, vcfText } from '../vcf/judges.fixture.ts';
import { LOCI, seededRandom, writeRandomVcf } from '../vcf/random-vcf.fixture.ts';
import { openImport, type OpenImport } from './open-import.fixture.ts';

/**
 * With these limits even a file of three records opens as a preview, so the small files below take
 * the same steps as the large one.
 */
const backend = await startTestBackend({ tierBytes: { MEDIUM: 1, LARGE: 1_000_000, HUGE: 1e12 } });
after(() => backend.close());

const inFiles = (name: string) => join(backend.filesDir, name);

function writeBgzf(name: string, text: string): string {
  writeFileSync(inFiles(name), Buffer.concat([compressBlocks(Buffer.from(text)), END_BLOCK]));
  return inFiles(name);
}

/** State, phase, access mode, index and the five capabilities. */
function summary({ state, phase, accessMode, indexStatus, capabilities = {} }: LocalImportStatus): string {
  // The flags follow the order of the keys in the status, so `01001` means that the second and
  // fifth are true. The fourth is 1 in the tests below wherever the index is ready.
  const flags = Object.values(capabilities).map(Number).join('');
  return [state, phase, accessMode, indexStatus?.state, flags].map((part) => part ?? '-').join(' ');
}

test('a large file goes from its preview through an index to the full cache, each step on request', async () => {
  const path = writeRandomVcf(inFiles('steps.vcf.gz'), { records: 12_000, multiAllelic: 0 });
  const file = await openImport(backend, path);
  const stats = () => backend.get<VcfStats>(`${file.url}/stats`);
  const ask = async (work: string) => summary(await backend.post(`${file.url}/${work}`));

  const first = await file.status();
  assert.equal(summary(first), 'PREVIEW_ONLY - PREVIEW_ONLY - 01001');
  assert.equal(first.sizeTier, 'LARGE');
  assert.ok(Math.abs(Number(first.estimatedVariantCount) - 12_000) < 1200, `estimate ${first.estimatedVariantCount}`);
  assert.partialDeepStrictEqual(await stats(), { partial: true, basedOnRows: 1000 });
  const preview = await file.rows();
  // Without an index a region cannot be read, and the request is refused rather than answered from
  // the preview.
  assert.equal((await backend.send('POST', `${file.url}/regions`, { chromosome: '1', start: 1, end: 2 })).status, 409);

  // `ask` gives the status as the request returns it, with the work just begun; `settled` is
  // needed to see the result.
  assert.equal(await ask('reindex'), 'PREVIEW_ONLY index-building PREVIEW_ONLY building 01001');
  assert.equal(summary(await file.settled()), 'INDEXED_READY - INDEXED_REGION ready 01011');
  assert.equal(await ask('reindex'), 'INDEXED_READY - INDEXED_REGION ready 01011');
  // The index must not be put beside the user's file. The folder is shared, so this holds only
  // while no earlier test has written to it.
  assert.deepEqual(readdirSync(backend.filesDir), ['steps.vcf.gz']);
  // The same region is asked for twice on purpose: each answer takes row numbers of its own, which
  // the last check counts.
  const regions = [
    await file.region({ chromosome: '1', start: 1, end: 2e8 }),
    await file.region({ chromosome: '1', start: 1, end: 2e8 }),
  ];

  assert.equal(await ask('materialize'), 'CACHING cache-materializing INDEXED_REGION ready 01011');
  assert.equal(summary(await file.run('materialize')), 'READY - - ready 11110');
  assert.partialDeepStrictEqual(await stats(), { partial: false, totalVariants: 12_000 });
  const all = await file.rows();
  // The preview's rows keep their content and numbers in the full table.
  assert.deepEqual(all.slice(0, 1000), preview);

  const everyRow = [all, ...(await Promise.all(regions.map(({ databaseId }) => file.rows(databaseId))))].flat();
  // With one row per record the full table has 12,000 rows, and the two regions add 2,000 each. A
  // number used twice would make the set smaller than 16,000.
  assert.equal(new Set(everyRow.map((row) => row._row_number)).size, 16_000, 'no row number is given out twice');
});

test('a file that cannot be indexed says why, and can still be loaded', async () => {
  // Chromosome 1 comes back after 2, so the third line is out of order although 9 is greater than
  // 5.
  const unsorted = vcfText([], [], ['1 5 . A G . . .', '2 1 . A G . . .', '1 9 . A G . . .']);
  const cases = [
    [writeRandomVcf(inFiles('plain.vcf')), /compressed with bgzip/],
    [writeBgzf('unsorted.vcf.gz', unsorted), /not sorted by position \(at 1:9\)/],
  ] as const;
  for (const [path, reason] of cases) {
    const file = await openImport(backend, path);
    const failed = await file.run('reindex');
    assert.equal(summary(failed), 'INDEXING_FAILED - PREVIEW_ONLY failed 01001');
    assert.match(failed.indexStatus?.message ?? '', reason);
    // Loading needs no index: the failed one is gone from the status, and the fourth flag stays 0.
    assert.equal(summary(await file.run('materialize')), 'READY - - - 11100');
  }
});

test('an index older than its file is not used, and a large file that is cut short warns at once', async () => {
  const path = writeRandomVcf(inFiles('stale.vcf.gz'), { records: 5000 });
  judge('tabix', path);
  // Only the empty block that marks the end is cut off, so all records are still there and the
  // warning rests on the missing mark alone.
  writeFileSync(path, readFileSync(path).subarray(0, -END_BLOCK.length));
  utimesSync(`${path}.tbi`, 1000, 1000);
  const status = await (await openImport(backend, path)).status();
  assert.equal(status.state, 'PREVIEW_ONLY');
  assert.match(String(status.warnings), /cut short/);
});

test('an index that was made for another file is not used, however new it is', async () => {
  for (const records of [4000, 6000]) {
    const path = writeRandomVcf(inFiles(`foreign-${records}.vcf.gz`), { records });
    judge('tabix', path);
    writeRandomVcf(path, { records: 5000 });
    // The file is dated long before its index, so age cannot give the index away. It was made for
    // fewer records in one round and for more in the other.
    utimesSync(path, 1000, 1000);
    assert.equal((await (await openImport(backend, path)).status()).state, 'PREVIEW_ONLY');
  }
});

/** What tabix finds in each region, which are given as it takes them. */
const judgeRegions = (path: string, regions: string[]) =>
  new Map(regions.map((region) => [region, judge('tabix', path, region)]));

/** The lines by their text and by their rows. */
async function assertRegions(
  file: OpenImport,
  judged: ReadonlyMap<string, string[]>,
  rename = (name: string) => name,
): Promise<void> {
  for (const [region, expected] of judged) {
    // `1:16384-16385` splits into the chromosome, the first and the last base.
    const [chromosome = '', start, end] = region.split(/[:-]/);
    const request = { chromosome: rename(chromosome), start: Number(start), end: Number(end) };
    const raw = await backend.post<VcfRawBody>(`${file.url}/regions/raw?limit=50000`, request);
    assert.deepEqual(raw.lines, expected, region);

    const scope = await file.region(request);
    // A line becomes one row for each alternative allele, so `G,T` gives two. That is why
    // `rowsLoaded` is compared with the variants and not with the lines.
    const variants = expected.flatMap((line) => {
      const [chrom, pos, , , alts = ''] = line.split('\t');
      return alts.split(',').map((alt) => `${chrom} ${pos} ${alt}`);
    });
    const columns = ['chrom', 'pos', 'alt'];
    const { records } = await file.search({ columns, pageSize: 100_000, skipCount: true }, scope.databaseId);
    assert.deepEqual(
      records.map(({ chrom, pos, alt }) => [chrom, pos, alt].join(' ')),
      variants,
      region,
    );
    assert.equal(scope.rowsLoaded, variants.length);
  }
}

test('regions hold what tabix finds, through every kind of index and from the cache', async () => {
  const options = { records: 12_000, chrPrefix: false };
  const [withTbi = '', withCsi = '', without = ''] = ['tbi', 'csi', 'none'].map((name) =>
    writeRandomVcf(inFiles(`${name}.vcf.gz`), options),
  );
  judge('tabix', withTbi);
  judge('tabix', '--csi', withCsi);
  const [bcf, bcfWithout] = [inFiles('csi.bcf'), inFiles('none.bcf')];
  // Both BCF files are made from the first VCF, so the lines that tabix finds there can be
  // expected of them too.
  for (const path of [bcf, bcfWithout]) judge('bcftools', 'view', '-Ob', '-o', path, withTbi);
  judge('bcftools', 'index', bcf);

  const random = seededRandom(3);
  const regions = LOCI.slice(2).map(({ chromosome, start }) => {
    const from = start + Math.floor(random() * 60_000);
    return `${chromosome}:${from}-${from + Math.floor(random() * 40_000)}`;
  });
  // These reach far past the end of a chromosome, or may find little or nothing.
  regions.push('1:1-500000000', 'X:33000000-500000000', 'Y:1-1000');

  const judged = judgeRegions(withTbi, regions);
  for (const path of [withTbi, withCsi, bcf, without, bcfWithout]) {
    const file = await openImport(backend, path);
    assert.equal((await file.status()).state, path.includes('none.') ? 'PREVIEW_ONLY' : 'INDEXED_READY');
    await file.run('reindex');
    await assertRegions(file, judged, (name) => `chr${name}`);
    // Only one file is also loaded in full. Its regions are then asked for as `1` instead of
    // `chr1`, so both spellings are tried on a file that writes no prefix.
    if (path !== without) continue;
    await file.run('materialize');
    await assertRegions(file, judged);
  }
});

test('a region includes its first and last base, and what reaches into it', async () => {
  // The positions lie around 16,384, the width of a window in a tabix index. `ACGT` at 32767
  // covers the bases up to 32770, so it is in the region of that base and not in the one from
  // 32771. The deletion ends at 40000 and must be missing from 40001 on.
  const text = vcfText(
    ['INFO END 1 Integer', 'INFO CIPOS 2 Integer'],
    [],
    [
      '1 0 . N .[1:500[ . . .',
      '1 100 . A <DEL> . . END=40000;CIPOS=-5,5',
      '1 16384 . A G . . .',
      '1 16385 . A G . . .',
      '1 32767 . ACGT A . . .',
      'MT 5 . A G . . .',
    ],
  );
  const indexed = writeBgzf('edges.vcf.gz', text);
  const others = [text, fromSpreadsheet(text), fromSpreadsheet(text, true)];
  judge('tabix', indexed);
  const judged = judgeRegions(indexed, [
    '1:16384-16384',
    '1:16385-16385',
    '1:1-99',
    '1:1-100',
    '1:32770-32770',
    '1:32771-40000',
    '1:40001-50000',
    'MT:5-5',
  ]);
  const rename = (name: string) => (name === 'MT' ? 'chrM' : name);

  await assertRegions(await openImport(backend, indexed), judged, rename);
  // The spreadsheet forms must give the same lines as the plain text, first through the index and
  // then from the cache.
  for (const [number, other] of others.entries()) {
    const file = await openImport(backend, writeBgzf(`edges-${number}.vcf.gz`, other));
    for (const work of ['reindex', 'materialize'] as const) {
      await file.run(work);
      await assertRegions(file, judged, rename);
    }
  }
});

test('a region with a line that lacks a column is refused, and where every record lacks one, so is every region', async () => {
  // The second line has no sample column. A region up to 3 includes it and is refused, while one
  // up to 1 holds only a complete line. With a further sample `T` in the header, the lines of 10
  // columns are short as well.
  const text = vcfText([], ['S'], ['1 1 . A G . . . GT 0/1', '1 2 . A G . . . GT', '1 3 . A G . . . GT 0/1']);
  const refusals = [
    [text, 3, /lacks columns. Load the full file/],
    [text, 1, undefined],
    [text.replace('\tS\n', '\tS\tT\n'), 3, /A line in this region has 10 columns where the header names 11/],
  ] as const;
  for (const [number, [content, start, refusal]] of refusals.entries()) {
    const file = await openImport(backend, writeBgzf(`short-${number}.vcf.gz`, content));
    await file.run('reindex');
    const region = file.region({ chromosome: '1', start: 1, end: start });
    await (refusal ? assert.rejects(region, refusal) : region);
  }
});

// The small file's regions are cut by SQL, and tried beside it.
test('a region holds a deletion that reaches into it by its SVLEN alone, and no insertion before it', async () => {
  // The deletion reaches from 100 to about 1000 and so covers 500 to 600. The insertion takes up
  // no bases of the reference: counting its 900 as a span would wrongly bring it in.
  const lines = ['1 100 . A <DEL> . . SVLEN=-900', '1 200 . A <INS> . . SVLEN=900'];
  const file = await openImport(backend, writeBgzf('svlen.vcf.gz', vcfText([], [], lines)));
  await file.run('reindex');
  const { databaseId } = await file.region({ chromosome: '1', start: 500, end: 600 });
  assert.deepEqual(
    (await file.rows(databaseId)).map(({ alt }) => alt),
    ['<DEL>'],
  );
});
