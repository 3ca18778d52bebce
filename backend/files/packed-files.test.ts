// A few packed bytes can hold work for minutes. Whoever sends them is refused, and nobody else notices.
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { startTestBackend } from '../backend.fixture.ts';
import { whileOthersAsk } from '../http/others-ask.fixture.ts';
import { settledStatus } from '../samples/open.fixture.ts';
import { openImport } from './imports/open-import.fixture.ts';
import { vcfText } from './vcf/judges.fixture.ts';

const backend = await startTestBackend({ readerMs: 1000 });
after(() => backend.close());

function written(name: string, content: string): string {
  const path = join(backend.filesDir, name);
  writeFileSync(path, gzipSync(content, { level: 1 }));
  return path;
}

const withContigs = (count: number) =>
  vcfText([], [], []).replace('#CHROM', `${'##contig=<ID=1,length=248956422>\n'.repeat(count)}#CHROM`);
const withSamples = (count: number) =>
  vcfText([], ['S'], ['1 5 . A G . . . GT 0/1']).replace('\tS\n', `${'\tS'.repeat(count)}\n`);
const withAlleles = (count: number) =>
  vcfText(['INFO AF A Float'], [], [`1 5 . A G${',T'.repeat(count)} . . AF=0.1${',0.1'.repeat(count)}`]);
const fields = Array.from({ length: 20_000 }, (_, index) => `F${index}`).join('|');

const TOO_MUCH = /^Reading this file takes too much time or memory/;
const FILES: [what: string, content: string, answer: RegExp][] = [
  ['contigs', withContigs(1_500_000), TOO_MUCH],
  ['samples', withSamples(600_000), /^The file has 600,000 samples, and at most 500,000 can be read/],
  [
    'parts',
    vcfText([`INFO CSQ . String Format: ${fields}`], [], []),
    /^The file has 20,\d+ columns, and at most 5,000/,
  ],
  ['alleles', withAlleles(100_000), /^Line 5 has 100,001 alternate alleles, and at most 10,000 can be read/],
];

async function answerTo(path: string | undefined): Promise<string | undefined> {
  const response = await backend.send('POST', '/api-x/v1/desktop/local-files/import', { path });
  const text = await response.text();
  return response.ok ? (await settledStatus(backend, JSON.parse(text).statusUrl)).message : text;
}

test('whoever opens a packed file without end gets a sentence, and all others their rows within a second', async () => {
  const paths = FILES.map(([what, content]) => written(`${what}.vcf.gz`, content));
  const other = await openImport(backend, written('other.vcf.gz', vcfText([], [], ['1 5 . A G . . .'])));
  const askForPage = async () => assert.equal((await other.search({ pageSize: 10 })).records.length, 1);
  for (const [index, [what, , expected]] of FILES.entries()) {
    const answer = await whileOthersAsk(askForPage, answerTo(paths[index]));
    assert.match(answer ?? '', expected, what);
  }
});
