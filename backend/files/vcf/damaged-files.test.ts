// Each odd or damaged file ends in all of its rows or in a plain message, never in a loaded file with rows missing.
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { startTestBackend } from '../../backend.fixture.ts';
import { IMPORT } from '../../samples/open.fixture.ts';
import { compressBlocks, END_BLOCK } from '../compression/bgzf.ts';
import { openImport } from '../imports/open-import.fixture.ts';
import { judge, vcfText } from './judges.fixture.ts';
import { randomVcf } from './random-vcf.fixture.ts';

/**
 * The case tables below write files while the module loads, so the backend and its folder have to
 * exist before them. One backend serves every test here.
 */
const backend = await startTestBackend();
after(() => backend.close());

/**
 * The counter gives each file a path of its own, so no case overwrites a file that another case is
 * still to import.
 */
let fileCount = 0;
function written(content: string | Buffer): string {
  const path = join(backend.filesDir, `file-${++fileCount}.vcf`);
  writeFileSync(path, content);
  return path;
}

// Large enough to be read in several pieces.
const RECORDS = 25_000;
/**
 * Without multi-allelic records each record makes one row, which is why `RECORDS` can stand for
 * the expected number of rows.
 */
const text = randomVcf({ records: RECORDS, multiAllelic: 0 });
const lines = text.split('\n');
/**
 * `number` counts from 1, as the messages do: 22,000 replaces index 21,999. `with` copies the
 * array, so `lines` stays whole for the other cases.
 */
const withLine = (number: number, line: string) => lines.with(number - 1, line).join('\n');

/**
 * Ends at once with a line, a block and the first 22,000 lines, header included. Nothing but the
 * absent end marker shows that more should follow. Its length is also the byte at which the first
 * block of `back` starts, which the cases below use to aim their damage.
 */
const front = compressBlocks(Buffer.from(`${lines.slice(0, 22_000).join('\n')}\n`));
const back = compressBlocks(Buffer.from(lines.slice(22_000).join('\n')));
const bgzf = Buffer.concat([front, back, END_BLOCK]);
const gzip = gzipSync(text);
const bcfPath = join(backend.filesDir, 'whole.bcf');
// `-Ou` asks for uncompressed BCF, so bytes taken off its end cut into a record and not into a
// compressed block.
judge('bcftools', 'view', '-Ou', '-o', bcfPath, written(text));
const bcf = readFileSync(bcfPath);

/**
 * Changes one byte in a copy, as several cases share the same source. XOR with a value other than
 * 0 can't give the old byte back: 0x1f becomes 0x4a.
 */
const flipped = (bytes: Buffer, at: number) => Buffer.from(bytes).fill(bytes.readUInt8(at) ^ 0x55, at, at + 1);
/**
 * `END` is declared as an Integer, so its cell is expected as the number 9, while `T` stays text.
 * Blanks in a record become tabs.
 */
const small = (...records: string[]) => vcfText(['INFO T 1 String', 'INFO END 1 Integer'], [], records);
/**
 * 300 different insertions, from "AC" up to an A with 300 Cs, so that allele numbers reach three
 * digits.
 */
const manyAlleles = Array.from({ length: 300 }, (_, index) => `A${'C'.repeat(index + 1)}`).join();

/**
 * Each content has a readable header and first rows, and goes wrong only later. The last 8 bytes
 * of a gzip member or BGZF block are its checksum and its length, 4 bytes each, so a flip 6 bytes
 * before the end hits the checksum alone. Two lines of 10 columns run together make 19, because
 * the last cell of one and the first of the other become a single cell.
 */
const FAILING: [string, string | Buffer, RegExp][] = [
  ['cut at the end of a block and a line', front, /cut short: its end marker is missing/],
  [
    'cut at the end of a block, inside a value',
    compressBlocks(Buffer.from(text.slice(0, -2))),
    /end marker is missing/,
  ],
  ['cut inside a block', bgzf.subarray(0, front.length + 500), /cut short inside the block at byte \d+/],
  ['cut inside the end block', bgzf.subarray(0, -5), /cut short/],
  ['a wrong checksum', flipped(bgzf, front.length - 6), /damaged in the block at byte \d+/],
  ['a damaged block header', flipped(bgzf, front.length), new RegExp(`damaged in the block at byte ${front.length}`)],
  ['gzip cut short', gzip.subarray(0, -3000), /cut short near byte \d+/],
  ['gzip with a wrong checksum', flipped(gzip, gzip.length - 6), /damaged near byte \d+/],
  ['gzip whose second part is damaged', Buffer.concat([gzip, flipped(gzip, 0)]), /damaged near byte \d+/],
  ['gzip whose second part is zeroed', Buffer.concat([gzip, Buffer.alloc(4096), gzip]), /damaged near byte \d+/],
  ['BCF cut inside a record', bcf.subarray(0, -9), /cut short/],
  ['plain text cut inside a line', text.slice(0, text.lastIndexOf('\tGT')), /^Line 25,0\d\d breaks off/],
  ['plain text cut after its last tab', text.slice(0, text.lastIndexOf('\t') + 1), /^Line 25,0\d\d breaks off/],
  ['gzip of a text cut inside a line', gzipSync(text.slice(0, text.lastIndexOf('\tGT'))), /^Line 25,0\d\d breaks off/],
  ['two lines run together', withLine(22_000, `${lines[100]}${lines[101]}`), /^Line 22,000 has 19 columns/],
  ['a stretch of zeros', withLine(21_000, `${lines[100]}\0\0\0`), /^Line 21,000 is not text/],
  ['another patient appended', text + randomVcf({ samples: ['OTHER'] }), /second header with other samples/],
];

for (const [name, content, message] of FAILING) {
  test(`fails in plain words: ${name}`, async () => {
    const file = await openImport(backend, written(content));
    // Opening succeeds even for these files. The failure only shows once the whole file has been
    // read.
    const status = await file.settled();
    // Not one row may count as stored, even though thousands before the damage could be read.
    assert.partialDeepStrictEqual(status, { state: 'FAILED', cacheReady: false, rowsMaterialized: 0 });
    assert.match(status.message ?? '', message);
    assert.equal((await file.search({ pageSize: 10 })).records.length, 10, 'the first rows are still shown');
  });
}

/**
 * `rows` counts alleles, not lines: `<DEL>,*,G]2:5]` on one line makes 3. Lines without a usable
 * position or with too few columns are left out of the count, but then a warning has to quote
 * them. `lastRow` lists only the cells to compare, so `{}` checks none.
 */
const WHOLE: [string, string | Buffer, rows: number, lastRow: object, warning?: RegExp][] = [
  ['an end block in the middle', Buffer.concat([front, END_BLOCK, back, END_BLOCK]), RECORDS, {}],
  ['gzip in two parts', Buffer.concat([gzipSync(text.slice(0, 99_999)), gzipSync(text.slice(99_999))]), RECORDS, {}],
  [
    'mixed line ends and blank lines',
    `\uFEFF${small('1 1 . A G . . T=a', '', '1 2 . A G . . T=b\r').replace('INFO\n', 'INFO\r\n')}`,
    2,
    { info_T: 'b' },
  ],
  ['Latin-1', Buffer.from(small('1 1 . A G . . T=Müller'), 'latin1'), 1, { info_T: 'Müller' }, /Latin-1/],
  [
    'UTF-8 after Latin-1',
    Buffer.concat([Buffer.from(small('1 1 . A G . . T=é'), 'latin1'), Buffer.from('1\t2\t.\tA\tG\t.\t.\tT=Łódź\n')]),
    2,
    { info_T: 'Łódź' },
    /Latin-1/,
  ],
  ['only a header', small(), 0, {}],
  ['only a header, without a last line break', small().trimEnd(), 0, {}],
  // Scripts and editors write whole files so, and a cut one still has all the rows before.
  ['plain text without a last line break', text.trimEnd(), RECORDS, {}, /no line break after it/],
  [
    'a position that is none',
    withLine(2000, String(lines[100]).replace(/\t\d+/, '\t1.5')),
    RECORDS - 1,
    {},
    /no number where a position belongs.*: "\w+ 1\.5 /,
  ],
  [
    'lines that lack a column, among the first and far in',
    lines.with(49, 'chr1 5 . A G').with(23_999, 'chr1\t5').join('\n'),
    RECORDS - 2,
    {},
    /^Some lines lack columns.*: "chr1 5 \. A G", "chr1 5"\.$/,
  ],
  ['gzip without a last line break', gzipSync(small('1 1 . A G . . T=a').trimEnd()), 1, { info_T: 'a' }],
  [
    'BGZF without a last line break',
    Buffer.concat([compressBlocks(Buffer.from(text.trimEnd())), END_BLOCK]),
    RECORDS,
    {},
  ],
  [
    'an empty REF',
    small('1 1 . REF G . . T=a').replace('.\tREF', '.\t'),
    1,
    { ref: null, alt: 'G' },
    /no reference allele/,
  ],
  ['no sample', randomVcf({ samples: [], multiAllelic: 0 }), 200, {}],
  ['symbolic alleles', small('1 1 . A <DEL>,*,G]2:5] . . END=9'), 3, { alt: 'G]2:5]', info_END: 9 }],
  ['many alleles', vcfText([], ['S'], [`1 1 . A ${manyAlleles} . . . GT 3/300`]), 300, { fmt_GT: '0/1' }],
  ['a line of 5 MB', small('1 1 . A G . . .', `1 2 . A G . . T=${'x'.repeat(5e6)}`), 2, { info_T: 'x'.repeat(5e6) }],
];

// A case that names no warning must have none: the default pattern matches only the empty text.
for (const [name, content, rows, lastRow, warning = /^$/] of WHOLE) {
  test(`shows every row: ${name}`, async () => {
    const file = await openImport(backend, written(content));
    const status = await file.settled();
    // The status message is passed along so that a failed import prints its reason instead of just
    // the state.
    assert.equal(status.state, 'READY', status.message);
    assert.match(status.warnings?.join() ?? '', warning);
    // Skipping to the last row shows that the end of the file arrived. For 0 rows the offset would
    // be -1, so it is held at 0.
    const { records, totalSize } = await file.search({ offset: Math.max(rows - 1, 0) });
    // The estimate made on opening must have given way to the exact count by now.
    assert.deepEqual([totalSize, status.rowsMaterialized, status.estimatedVariantCount], [rows, rows, rows]);
    assert.partialDeepStrictEqual(records[0] ?? {}, lastRow);
  });
}

// Here the import is refused in the answer to the request, so there is no status to wait for.
test('a file whose header cannot be read is refused', async () => {
  const refusals: [string | Buffer, RegExp][] = [
    ['##fileformat=VCFv4.2\n1\t1\t.\tA\tG\t.\t.\t.\n', /"#CHROM" line/],
    ['1\t1\t.\tA\tG\t.\t.\t.\n', /no .?"#CHROM.?" line/],
    ['1\t69134\t2205837\tA\tG\t.\t.\t.\n', /no .?"#CHROM.?" line/],
    [bgzf.subarray(0, 300), /cut short/],
    [bcf.subarray(0, 300), /cut short/],
  ];
  for (const [content, message] of refusals) {
    // Sent as a bare request, since the code and text of the answer are what is checked.
    const response = await backend.send('POST', IMPORT, { path: written(content) });
    assert.equal(response.status, 400);
    assert.match(await response.text(), message);
  }
});
