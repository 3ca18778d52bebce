/*
 * Checks that long annotation texts come out the same whether rows are read through the index or
 * from the full cache, and that damage to the cached text file is noticed. `annotatedFile` writes
 * the input of both tests, with a mix of present and absent annotations. The second test clears
 * the shared cache first, as it relies on there being a single text file.
 */
import assert from 'node:assert/strict';
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { QueryNode } from '#shared/query-model';
import type { TableRecord } from '#shared/table-database';
import { startTestBackend } from '../../backend.fixture.ts';
import { compressBlocks, END_BLOCK } from '../compression/bgzf.ts';
import { LOCI, randomVcf } from '../vcf/random-vcf.fixture.ts';
import { openImport } from './open-import.fixture.ts';

const backend = await startTestBackend({ tierBytes: { MEDIUM: 1, LARGE: 1e12, HUGE: 1e12 } });
after(() => backend.close());

const ANN = `##INFO=<ID=ANN,Number=.,Type=String,Description="Functional annotations: 'Allele | Annotation | Annotation_Impact | Gene_Name'">`;

/** Two annotators, of which every line lacks one, both or none. */
function annotatedFile(name: string, records: number): string {
  const lines = randomVcf({ records, vepEntryCount: 10, multiAllelic: 0.3, seed: 5 }).split('\n');
  const annotated = lines.map((line, index) => {
    if (line.startsWith('##INFO=<ID=CSQ')) return `${line}\n${ANN}`;
    if (line.startsWith('#') || line === '') return line;
    // One entry for each alternative allele. The `è` takes two bytes in UTF-8, so a mix-up of byte
    // and character lengths would show.
    const entries = line
      .split('\t')[4]
      ?.split(',')
      .map((alt) => `${alt}|stop_gained|HIGH|Gène${index}`);
    const withAnn = index % 3 === 0 ? line : line.replace('CSQ=', `ANN=${entries?.join()};CSQ=`);
    return index % 4 === 0 ? withAnn.replace(/CSQ=[^\t]*/, 'X=1') : withAnn;
  });
  const path = join(backend.filesDir, name);
  writeFileSync(path, Buffer.concat([compressBlocks(Buffer.from(annotated.join('\n'))), END_BLOCK]));
  return path;
}

/**
 * A region's table numbers its rows differently from the full one, so the numbers are levelled
 * before comparing.
 */
const withoutNumber = (rows: TableRecord[]): TableRecord[] => rows.map((row) => ({ ...row, _row_number: 0 }));

test('every cell of the loaded file and of its regions is what the file’s own lines give', async () => {
  // Long enough for the workers to share it.
  const file = await openImport(backend, annotatedFile('annotated.vcf.gz', 700));
  await file.run('reindex');
  // One region for each chromosome, in the order of the file, so that together they give its rows
  // in sequence.
  const regions = LOCI.map(({ chromosome }) => ({ chromosome: `chr${chromosome}`, start: 1, end: 5e8 }));
  const part = { chromosome: 'chr17', start: 43_050_000, end: 43_100_000 };
  const read = async (region: typeof part) => withoutNumber(await file.rows((await file.region(region)).databaseId));
  // Through the index, a region's lines become rows that hold their long texts.
  const asWritten = (await Promise.all(regions.map(read))).flat();
  const partAsWritten = await read(part);

  const { rowsMaterialized } = await file.run('materialize');
  assert.equal(asWritten.length, rowsMaterialized);
  // Guards against comparing empty lists. There are more rows than the 700 records because some
  // have several alleles.
  assert.ok(asWritten.length > 800 && partAsWritten.length > 25);
  const all = await file.rows();
  assert.deepEqual(withoutNumber(all), asWritten);
  // Their texts lie scattered over the file.
  const { records } = await file.search({ orderByColumns: [{ name: 'qual', ascending: false }], pageSize: 60 });
  // Row numbers start at 1, so row 1 is `all[0]`.
  assert.deepEqual(
    records,
    records.map((row) => all[row._row_number - 1]),
  );
  assert.deepEqual(await read(part), partAsWritten);

  // The same rows are found, sorted and counted by such a text.
  const texts = asWritten.map((row) => row['info_ANN']);
  const found = async (conditions: QueryNode) => (await file.search({ conditions, pageSize: 1 })).totalSize;
  assert.equal(await found({ column: 'info_ANN', operator: 'EMPTY' }), texts.filter((text) => text === null).length);
  // This would match `Gène770` as well, which is why the expected count also uses `includes`.
  assert.equal(
    await found({ column: 'info_ANN', operator: 'CONTAINS', value: 'Gène77' }),
    texts.filter((text) => String(text).includes('Gène77')).length,
  );
});

test('a file of long texts that is damaged or cut short is noticed, and made again', async () => {
  const path = annotatedFile('harmed.vcf.gz', 300);
  const everything = { columns: ['pos', 'alt', 'info_CSQ', 'info_ANN'], pageSize: 5000, skipCount: true };
  const textFiles = () => globSync('**/*.parquet', { cwd: backend.settings.cacheDir });
  // Removes what the first test cached, so that `textFiles` finds only the file of this test.
  await backend.ask('DELETE', '/api-x/v1/desktop/cache');
  const first = await openImport(backend, path);
  await first.run('materialize');
  const whole = (await first.search(everything)).records;

  // For 1000 bytes, the pages are overwritten from 250 to 500 and the footer from 960 to 970. The
  // last 8 bytes, where Parquet keeps the footer's length and its mark, stay intact, so the end
  // still looks right.
  const harms: Record<string, (bytes: Buffer) => Buffer> = {
    'damaged pages': (bytes) => bytes.fill(7, bytes.length >> 2, bytes.length >> 1),
    'a damaged footer': (bytes) => bytes.fill(7, bytes.length - 40, bytes.length - 30),
    'half a file': (bytes) => bytes.subarray(0, bytes.length / 2),
    'an empty file': () => Buffer.alloc(0),
  };
  for (const [name, harm] of Object.entries(harms)) {
    await backend.restart();
    const [harmed = ''] = textFiles();
    const texts = join(backend.settings.cacheDir, harmed);
    writeFileSync(texts, harm(readFileSync(texts)));

    const opened = await openImport(backend, path);
    // Damage may be noticed on opening, and then the file is not ready. Otherwise it shows when
    // the texts are read, and the search must answer 410 instead of giving wrong rows.
    if ((await opened.status()).state === 'READY') {
      const answer = await backend.send('POST', opened.tableUrl('records/search'), everything);
      assert.match(
        `${answer.status} ${await answer.text()}`,
        /^410 .*was damaged. Close this tab and open the file/,
        name,
      );
      await backend.ask('DELETE', opened.url);
    }
    const again = await openImport(backend, path);
    await again.run('materialize');
    assert.deepEqual((await again.search(everything)).records, whole, name);
    // The new cache must not reuse the harmed file's name, and the count of one shows that the
    // harmed file was deleted.
    assert.equal(textFiles().includes(harmed), false, name);
    assert.equal(textFiles().length, 1, name);
  }
});
