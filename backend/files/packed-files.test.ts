// A few packed bytes can hold work for minutes. Whoever sends them is refused, and nobody else notices.
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { startTestBackend } from '../backend.fixture.ts';
import { whileOthersAsk } from '../http/others-ask.fixture.ts';
import { settledStatus } from '../samples/open.fixture.ts';
import { writeBigBed } from './bed/big-bed.fixture.ts';
import { compressBlocks, END_BLOCK } from './compression/bgzf.ts';
import { openImport } from './imports/open-import.fixture.ts';
import { vcfText } from './vcf/judges.fixture.ts';

const backend = await startTestBackend({ readerMs: 1000 });
after(() => backend.close());

function written(name: string, content: string): string {
  const path = join(backend.filesDir, name);
  writeFileSync(path, gzipSync(content, { level: 1 }));
  return path;
}

/**
 * Each contig line has 33 bytes, so 1,500,000 of them make about 50 MB of header, which gzip
 * shrinks to very little because they are all alike.
 */
const withContigs = (count: number) =>
  vcfText([], [], []).replace('#CHROM', `${'##contig=<ID=1,length=248956422>\n'.repeat(count)}#CHROM`);
/**
 * Only the line of column names grows. The one row keeps its single genotype, so the refusal has
 * to come from the header.
 */
const withSamples = (count: number, name = 'S') =>
  vcfText([], ['S'], ['1 5 . A G . . . GT 0/1']).replace('\tS\n', `${`\t${name}`.repeat(count)}\n`);
/**
 * G stands before the added alleles, so a count of 100,000 gives 100,001 alternates, the number in
 * the expected answer. AF gets as many values.
 */
const withAlleles = (count: number) =>
  vcfText(['INFO AF A Float'], [], [`1 5 . A G${',T'.repeat(count)} . . AF=0.1${',0.1'.repeat(count)}`]);
/** BGZF, with an index that names as many chromosomes. */
function withIndex(chromosomes: number): string {
  const path = join(backend.filesDir, 'indexed.vcf.gz');
  // Four bytes of signature and eight 32-bit numbers make 36 bytes. The last number is the length
  // of the names that follow, two bytes each: "1" and its closing zero.
  const header = Buffer.alloc(36);
  header.write('TBI\x01');
  [chromosomes, 2, 1, 2, 0, 35, 0, 2 * chromosomes].forEach((value, index) =>
    header.writeInt32LE(value, 4 + 4 * index),
  );
  // The eight zero bytes for each chromosome are two empty counts, so the index is well formed and
  // yet points to no data. Two million chromosomes unpack to about 20 MB.
  const index = Buffer.concat([header, Buffer.alloc(2 * chromosomes, '1\0'), Buffer.alloc(8 * chromosomes)]);
  const pack = (content: Buffer) => Buffer.concat([compressBlocks(content), END_BLOCK]);
  writeFileSync(path, pack(Buffer.from(vcfText([], [], ['1 5 . A G . . .']))));
  writeFileSync(`${path}.tbi`, pack(index));
  return path;
}

/** The list of its chromosomes goes on with itself. */
function endlessBigBed(): string {
  const path = writeBigBed(join(backend.filesDir, 'endless.bb'), [['chr1', 5, 10]]);
  const bytes = readFileSync(path);
  // The header holds the place of the chromosome tree at byte 8. The tree's own header takes 32
  // bytes, and its root node follows.
  const node = bytes.readUInt32LE(8) + 32;
  // A zero marks the node as an inner one. Its first child's address stands after 4 bytes of node
  // header and the 4-byte key "chr1", and now leads back to the node itself, so a reader that
  // follows it never reaches a leaf.
  bytes.writeUInt8(0, node);
  bytes.writeBigUInt64LE(BigInt(node), node + 8);
  writeFileSync(path, bytes);
  return path;
}

/**
 * Each part of the annotation becomes a column of its own, so one header line asks for 20,000
 * columns.
 */
const fields = Array.from({ length: 20_000 }, (_, index) => `F${index}`).join('|');

const TOO_MUCH = /^Reading this file takes too much time or memory/;
/**
 * A string is still to be packed and written by the test, while a function writes its file itself
 * and returns the path. The index is the one case that ends in a loaded file instead of a refusal.
 */
const FILES: [what: string, content: string | (() => string), answer: RegExp][] = [
  ['contigs', withContigs(1_500_000), TOO_MUCH],
  ['an endless BigBed', endlessBigBed, TOO_MUCH],
  ['an index', () => withIndex(2_000_000), /^The whole file is loaded/],
  ['samples', withSamples(600_000), /^The file has 600,000 samples, and at most 500,000 can be read/],
  [
    'long names',
    withSamples(3, 'S'.repeat(3_000_000)),
    /^The file has [\d,]+ characters about its columns and samples/,
  ],
  [
    'parts',
    vcfText([`INFO CSQ . String Format: ${fields}`], [], []),
    /^The file has 20,\d+ columns, and at most 5,000/,
  ],
  ['alleles', withAlleles(100_000), /^Line 5 has 100,001 alternate alleles, and at most 10,000 can be read/],
];

/**
 * A refusal can come at once, as the body of a failed response, or later, as the message of the
 * import's settled status. Both are returned as text.
 */
async function answerTo(path: string | undefined): Promise<string | undefined> {
  const response = await backend.send('POST', '/api-x/v1/desktop/local-files/import', { path });
  const text = await response.text();
  return response.ok ? (await settledStatus(backend, JSON.parse(text).statusUrl)).message : text;
}

test('whoever opens a packed file without end gets a sentence, and all others their rows within a second', async () => {
  // Packing blocks this process, so all files are written before anybody's waiting time is
  // measured.
  const paths = FILES.map(([what, content]) =>
    typeof content === 'string' ? written(`${what}.vcf.gz`, content) : content(),
  );
  const other = await openImport(backend, written('other.vcf.gz', vcfText([], [], ['1 5 . A G . . .'])));
  const askForPage = async () => assert.equal((await other.search({ pageSize: 10 })).records.length, 1);
  // One file at a time, so that a slow page can be blamed on the file named in the failure.
  for (const [index, [what, , expected]] of FILES.entries()) {
    const answer = await whileOthersAsk(askForPage, answerTo(paths[index]));
    assert.match(answer ?? '', expected, what);
  }
});
