/*
 * Writes BigBed files, opens them through a running backend and checks what comes back: status,
 * raw bytes, regions, windows and the whole table. The later tests damage such files byte by byte
 * or cut them, and expect a refusal or a failed import instead of partial rows.
 */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { IMPORT_PATHS } from '#shared/api/imports';
import { bigBedFields } from '#shared/bed-fields';
import type { RegionScope } from '#shared/local-import';
import { startTestBackend } from '../../backend.fixture.ts';
import { IMPORT, openFile, settledStatus, tableOf } from '../../samples/open.fixture.ts';
import { writeBigBed } from './big-bed.fixture.ts';
import type { BedLine } from './big-bed-writer.ts';
import { randomIntervals } from './random-bed.fixture.ts';

/**
 * The fifth column is called "level" and holds fractions, so the tests can tell declared columns
 * from the standard ones, where a score would stand.
 */
const AUTO_SQL = `table peaks
"Peaks"
(
string chrom; "Chromosome"
uint chromStart; "Start"
uint chromEnd; "End"
string name; "Name"
float level; "Signal level"
char[1] strand; "+ or -"
)`;

const backend = await startTestBackend();
after(() => backend.close());

async function open(path: string) {
  const { importId, statusUrl, fileLocation, format } = await openFile(backend, path);
  assert.equal(format, 'bigbed');
  const post = <Answer>(part: string, body = {}) =>
    backend.post<Answer>(`${IMPORT_PATHS.bed}/${importId}/${part}`, body);
  return { post, status: () => settledStatus(backend, statusUrl), ...tableOf(backend, fileLocation) };
}

test('it opens ready for regions, serves its bytes, and loads whole on request', async () => {
  // The long one crosses every window that the file is read in.
  const lines: BedLine[] = [['chr1', 0, 248_000_000, 'long', 0.5, '+'], ...randomIntervals({ count: 150_000 })];
  // The long interval overlaps each later window of chr1 but belongs to the one it starts in.
  // Counted again elsewhere, it would push the total past the declared count and fail the load.
  const path = writeBigBed(join(backend.filesDir, 'peaks.bb'), lines, AUTO_SQL);
  // Chromosomes are ordered as text, chr10 before chr2. The sort is stable, so lines of one
  // chromosome keep the order in which they were listed.
  const inFileOrder = lines.toSorted(([a], [b]) => Number(a > b) - Number(a < b));
  const bigBed = await open(path);

  const status = await bigBed.status();
  assert.partialDeepStrictEqual(status, {
    state: 'INDEXED_READY',
    accessMode: 'INDEXED_REGION',
    estimatedIntervalCount: lines.length,
    genomeBuild: 'hg38',
    genomeBuildAssumed: false,
    schemaSource: 'autoSql',
  });
  // Before materialize, the table holds the preview of 1000 rows.
  assert.deepEqual(await bigBed.rows(), inFileOrder.slice(0, 1000));
  // A byte range includes its last byte, so 60-99 is 40 bytes, the same as subarray(60, 100).
  const part = await backend.send('GET', `${status.contentUrl}`, undefined, { Range: 'bytes=60-99' });
  assert.deepEqual(Buffer.from(await part.bytes()), readFileSync(path).subarray(60, 100));

  await bigBed.post('materialize');
  assert.partialDeepStrictEqual(await bigBed.status(), { state: 'READY', rowsMaterialized: lines.length });
  assert.deepEqual(await bigBed.rows({ offset: 145_000 }), inFileOrder.slice(145_000));
});

test('a window and a region have the columns of the source and exactly their rows', async () => {
  const lines: BedLine[] = [
    ['17', 10, 20, 'ends at the start', 1, '+'],
    ['17', 15, 21, "O'Brien", 0.25, '.'],
    ['17', 30, 40, 'starts at the end', 3, '-'],
  ];
  // Asked for 20 to 30, just the middle line overlaps: the first ends at 20 and the last starts at
  // 30, and both touch without sharing a base.
  const bigBed = await open(writeBigBed(join(backend.filesDir, 'small.bb'), lines, AUTO_SQL));
  const region = { chromosome: 'chr17', start: 20, end: 30, label: 'Here' };
  // The keys stand in column order, because Object.values turns this into the expected row. The
  // "." of the strand is read as null.
  const row = { chrom: '17', chromStart: 15, chromEnd: 21, name: "O'Brien", level: 0.25, strand: null };
  const window = { ...region, fields: bigBedFields(AUTO_SQL, 6), rows: [{ _row_number: 1, ...row }] };

  for (const scope of [
    await bigBed.post<RegionScope>('windows', window),
    await bigBed.post<RegionScope>('regions', region),
  ]) {
    assert.partialDeepStrictEqual(scope, { ...region, rowsLoaded: 1 });
    const table = tableOf(backend, scope.databaseId);
    assert.deepEqual([await table.config(), await table.rows()], [await bigBed.config(), [Object.values(row)]]);
  }
  // A window without rows is a valid answer and not an error.
  assert.equal((await bigBed.post<RegionScope>('windows', { ...window, rows: [] })).rowsLoaded, 0);
});

test('a file that is cut short or damaged never passes for whole', async () => {
  const path = writeBigBed(join(backend.filesDir, 'damaged.bb'), randomIntervals({ count: 5000 }));
  const bytes = readFileSync(path);
  // The cuts fall inside the header, shortly after it, and near the end of the file.
  for (const length of [10, 500, bytes.length - 1000]) {
    writeFileSync(path, bytes.subarray(0, length));
    assert.match(
      await (await backend.send('POST', IMPORT, { path })).text(),
      /^The BigBed file is cut short/,
      `${length}`,
    );
  }

  // The last block's checksum: the intervals still unpack, as most damaged ones do.
  const checksumEnd = bytes.readUInt32LE(24);
  // Overwrites the four bytes before the offset that the header stores at byte 24. The fill
  // changes the buffer in place and returns it.
  writeFileSync(path, bytes.fill(0xff, checksumEnd - 4, checksumEnd));
  // Opening still succeeds, since the damage lies in a block at the far end. It shows once that
  // block is read.
  const bigBed = await open(path);
  const window = { chromosome: 'chrX', start: 0, end: 200_000_000, fields: bigBedFields('', 6), rows: [] };
  await assert.rejects(bigBed.post('windows', window), /damaged/);
  await bigBed.post('materialize');
  assert.partialDeepStrictEqual(await bigBed.status(), { state: 'FAILED', cacheReady: false });
});

test('absurd numbers in a damaged header or index are refused, and the service lives on', async () => {
  const path = writeBigBed(join(backend.filesDir, 'absurd.bb'), [['chr1', 5, 10]]);
  const whole = readFileSync(path);
  // Numbers are stored with their lowest byte first, so these positions hold high bytes. Setting
  // one makes a huge number: 0x90 at byte 33 lifts the field count to at least 36,864.
  const highBytes = {
    dataOffset: 23,
    fieldCount: 33,
    autoSqlOffset: 39,
    blockLength: whole.length - 9,
    bufferSize: 55,
  };
  // This is the position of the interval count, not the count itself. Three bytes on lies the high
  // byte of its lower four.
  const count = whole.readUInt32LE(16);
  for (const [name, at] of Object.entries({ ...highBytes, count: count + 3 })) {
    // The with method returns a changed copy, so each round damages a single byte of an otherwise
    // whole file.
    writeFileSync(path, whole.with(at, 0x90));
    assert.match(await (await backend.send('POST', IMPORT, { path })).text(), /^The BigBed file is cut short/, name);
  }
});
