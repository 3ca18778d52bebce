/*
 * Checks how files put into the folder browser-data are read, refused, listed and served. Most
 * tests build their own BrowserData over a temporary data and cache folder, write small made-up
 * files there, and ask it for the sequence, the ontology or the genes of a term. The last one
 * starts a whole backend instead and goes through HTTP, as a viewer does. Several tests replace a
 * file under the same name and ask the same object again, so an answer kept from the older file
 * would fail them.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempDisposableSync, readdirSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { isDeepStrictEqual } from 'node:util';
import { gzipSync } from 'node:zlib';
import { BigBed } from '@gmod/bbi';
import { RemoteFile } from 'generic-filehandle2';
import { getBrowserData } from '#shared/api/genes';
import { startTestBackend, TEST_TOKEN } from '../../backend.fixture.ts';
import { fastaText, putUserFile } from './browser-data.fixture.ts';
import { BrowserData } from './browser-data.ts';

/**
 * Neither folder exists yet: the first `put` makes the data folder, so a test can also begin with
 * nothing installed. The cache lies beside the data, not in it, so a test can delete it alone.
 */
function setUp(context: TestContext) {
  const root = mkdtempDisposableSync(join(tmpdir(), 'mirevo-browser-data-'));
  context.after(() => root.remove());
  const folders = { dataDir: join(root.path, 'data'), cacheDir: join(root.path, 'cache') };
  const put = (name: string, content: string | Buffer) => putUserFile(folders, name, content);
  return { ...folders, put, data: new BrowserData(folders) };
}

test('the sequence is read in capitals, and again when the file changes or the cache is gone', async (context) => {
  const { data, put, dataDir, cacheDir } = setUp(context);
  const read = async (chr: string, start: number, end: number) => (await data.sequence()).bases({ chr, start, end });
  await assert.rejects(read('1', 1, 2), {
    status: 501,
    message: /Put the file hg38\.fa \(from https:\S+\/hg38\.fa\.gz, unpacked\) into the folder browser-data/,
  });

  // Longer than the pieces in which the index is built.
  put('hg38.fa', fastaText({ chr1: `${'acGT'.repeat(300_000)}NNA`, chrM: 'GATC' }, '\r\n').trimEnd());
  // Positions count from 1 and both ends belong to the range. With 60 bases a line, 1,199,940 ends
  // a line, so GT and AC stand on either side of a CR LF that must not be counted as bases. The
  // range 0 to 9 is cut to the four bases that there are, and MT finds chrM.
  assert.deepEqual([await read('1', 1_199_939, 1_199_942), await read('MT', 0, 9)], ['GTAC', 'GATC']);
  await assert.rejects(read('Y', 1, 2), /has no chromosome Y/);
  // The index that was built must not turn up among the user's own files.
  assert.deepEqual(readdirSync(join(dataDir, 'browser-data')), ['hg38.fa']);

  // Now the file says 1 and the question says chr1, the reverse of before.
  put('hg38.fa', fastaText({ 1: 'ttag' }));
  assert.equal(await read('chr1', 2, 3), 'TA');
  await data.sequence();
  rmSync(cacheDir, { recursive: true });
  assert.equal(await read('chr1', 2, 3), 'TA');
});

test('a sequence that would give wrong bases is refused with the reason', async (context) => {
  // Without an index text none is written, and the FASTA itself must give the reason. In the
  // fourth case the header takes 8 bytes but the index says that the bases start at 6, which still
  // lies within the file, so its size alone would not show the mistake.
  const cases: [fasta: string | Buffer, index: string | undefined, reason: RegExp][] = [
    ['>chr1\nACGT\n', 'chr1\t249250621\t6\t60\t61\n', /lengths of hg19/],
    ['>chr1\nACGT\n', 'chr1\t248956422\t6\t60\t61\n', /does not fit its index/],
    ['>chr1\nACGT\n', 'chr1\t248387328\t6\t60\t61\n', /incomplete, or of another genome/],
    ['>chr1 x\nACGTAC\n', 'chr1\t6\t6\t6\t7\n', /does not fit its index/],
    ['>chr1\nACGT\n', '<html>', /hg38\.fa\.fai .* not a FASTA index/],
    ['>chr1\nACGT\nAC\nACGT\n', undefined, /lines of chr1 differ/],
    ['>NC_000001.11\nACGT\n', undefined, /named like "chr1"/],
    [gzipSync('>chr1\nACGT\n'), undefined, /unpack it/],
    ['', undefined, /is empty/],
  ];
  // A new folder for each case, so no file or index of the case before is left.
  for (const [fasta, index, message] of cases) {
    const { data, put } = setUp(context);
    put('hg38.fa', fasta);
    if (index) put('hg38.fa.fai', index);
    await assert.rejects(data.sequence(), { status: 501, message });
  }
});

/**
 * Raw, so that `\W` and `\"` reach the parser as they would stand in a file. HP:0000009 is both an
 * alt_id of HP:0000003 and an obsolete term of its own, and HP:0000003 names one parent twice.
 */
const OBO = String.raw`format-version: 1.2
data-version: hp/releases/2025-01-16

[Term]
id: HP:0000001
name: All

[Term]
id: HP:0000002
name: Abnormal head
is_a: HP:0000001 ! All

[Term]
id: HP:0000003
name: Small\Whead {source="x"} ! was: little head
alt_id: HP:0000009
def: "Below the \"third\" centile." [PMID:1]
synonym: "Microcephaly" EXACT layperson []
synonym: "Tiny skull" RELATED []
is_a: HP:0000001 ! All
is_a: HP:0000002! twice
is_a: HP:0000002 {source="x"} ! Abnormal head

[Term]
id: HP:0000004
name: obsolete Odd head
is_obsolete: true
consider: HP:0000002

[Term]
id: HP:0000005
name: obsolete Tiny head
is_obsolete: true
replaced_by: HP:0000003

[Term]
id: HP:0000009
name: obsolete Little head
is_obsolete: true

[Typedef]
id: part_of
`;

test('the ontology has two parents, old ids and obsolete terms', async (context) => {
  const { data, put } = setUp(context);
  put('hp.obo', OBO.replaceAll('\n', '\r\n'));
  const ontology = await data.ontology();
  assert.equal(ontology.version, '2025-01-16');
  assert.deepEqual(ontology.term('HP:0000001')?.children, ['HP:0000002', 'HP:0000003']);
  // The alt_id wins over the obsolete entry, `\W` becomes a space, the comment after the name is
  // dropped, and the repeated parent is listed once.
  assert.deepEqual(ontology.term('HP:0000009'), {
    id: 'HP:0000003',
    name: 'Small head',
    definition: 'Below the "third" centile.',
    synonyms: [
      { name: 'Microcephaly', isExact: true },
      { name: 'Tiny skull', isExact: false },
    ],
    parents: ['HP:0000001', 'HP:0000002'],
    children: [],
    consider: undefined,
    isModifier: false,
  });
  assert.deepEqual(ontology.term('HP:0000004')?.consider, ['HP:0000002']);
  // One is reached by replaced_by, the other by alt_id; both must end at HP:0000003.
  assert.deepEqual(ontology.term('HP:0000005'), ontology.term('HP:0000009'));
});

test("a term's genes are joined by symbol, then by number, and an unknown one is kept", async (context) => {
  const { data, put } = setUp(context);
  // Two layouts with other headers and another order of columns. GBA is found as GBA1 by its
  // number 2629, PAH by its symbol as its number is 0, and NEW1 by neither. GBA stands there for
  // two diseases but must come out once.
  const published = [
    'gene_symbol\thpo_id\tdisease_id\tncbi_gene_id\nGBA\tHP:3\tA\t2629\nGBA\tHP:3\tB\t2629\nPAH\tHP:3\tA\t0\nNEW1\tHP:3\tA\t0',
    '#Format: HPO-id<tab>HPO label<tab>entrez-gene-id<tab>entrez-gene-symbol<tab>G-D source\nHP:3\tSmall\t2629\tGBA\t-\nHP:3\tSmall\t0\tPAH\t-\nHP:3\tSmall\t0\tNEW1\t',
  ];
  put('hp.obo', OBO);
  const ontology = await data.ontology();
  const term = ontology.term('HP:0000003');
  assert.ok(term);
  for (const text of published) {
    put('phenotype_to_genes.txt', text);
    const genes = await (await data.phenotypeGenes()).of(term, ontology);
    assert.deepEqual(
      genes.map(({ symbol, gene }) => [symbol, gene?.hgncId]),
      [
        ['GBA1', 4177],
        ['PAH', 8582],
        ['NEW1', undefined],
      ],
    );
  }
});

test('the list of data sets tells a missing file from an unusable one, and neither counts as empty', async (context) => {
  const { data, put, dataDir } = setUp(context);
  put('hp.obo', '<html>Not found</html>');
  put('phenotype_to_genes.txt', 'HP:3\tSmall head\t5053\tPAH');
  // A link to a file that exists counts as installed; the next one leads nowhere, and
  // clinvar-cnv.bb is a folder.
  symlinkSync(put('elsewhere', 'bytes'), join(dataDir, 'browser-data/cadd.bw'));
  symlinkSync('gone', join(dataDir, 'browser-data/cbioportal.bw'));
  mkdirSync(join(dataDir, 'browser-data/clinvar-cnv.bb'));

  const said = new Map<string, string>((await data.dataSets()).map(({ id, state, note }) => [id, `${state}: ${note}`]));
  const expected = {
    clinvar: /^part: .*Absence from this list says nothing/,
    frequencies: /^none: gnomAD .* not part of this installation\.$/,
    sequence: /^none: .* not installed\. Put the file hg38\.fa/,
    cadd: /^full/,
    cbioportal: /^none: .*link to a file that is not there/,
    'clinvar-cnv': /^none: .*not a file/,
    hpo: /^none: .*hp\.obo .* holds no terms.* The built-in data serve in its place/,
    'hpo-genes': /^none: .*header with hpo_id/,
  };
  // An id that is not in the list gives the empty text, which none of these patterns matches.
  for (const [id, sentence] of Object.entries(expected)) assert.match(said.get(id) ?? '', sentence);
  assert.equal((await data.ontology()).term('HP:0001250')?.name, 'Seizure');
});

test('the known files are served in ranges, and no other name is', async () => {
  await using backend = await startTestBackend();
  const ask = (name: string, range = 'bytes=0-') =>
    backend.attempt(getBrowserData, { params: { name }, headers: { range } });
  const missing = await ask('cadd.bw');
  assert.equal(missing.status, 404);
  assert.match(await missing.text(), /cadd\.bw into the folder browser-data/);

  putUserFile(backend.settings, 'cadd.bw', '0123456789');
  putUserFile(backend.settings, 'hg38.fa', fastaText({ chr1: 'ACGT' }));
  const part = await ask('cadd.bw', 'bytes=2-4');
  assert.deepEqual([part.status, await part.text()], [206, '234']);
  // Nobody put this index there. The header `>chr1 made up` and its line end take 14 bytes, so the
  // bases start at 14, with 4 bases in a line of 5 bytes.
  assert.equal(await (await ask('hg38.fa.fai')).text(), 'chr1\t4\t14\t4\t5\n');

  for (const name of ['hp.obo', 'notes.txt']) putUserFile(backend.settings, name, 'private');
  // A real file one folder up, so that `..%2Fcadd.bw` is answered with 404 because of its name and
  // not because nothing is there.
  writeFileSync(join(backend.settings.dataDir, 'cadd.bw'), 'private');
  for (const name of ['hp.obo', 'notes.txt', '..%2Fcadd.bw', '..%2Fbrowser-data%2Fcadd.bw', 'cadd.bw%00', 'CADD.bw']) {
    assert.equal((await backend.send('GET', `/public-browser-data/${name}`)).status, 404, name);
  }

  const genes = new RemoteFile(backend.url(`/public-browser-data/MANE.GRCh38.v1.5.bb?token=${TEST_TOKEN}`));
  const track = new BigBed({ filehandle: genes });
  // Starts count from 0 and ends are exclusive: the last block of INS starts at 1389 and is 42
  // long, which gives 1431, just 2161209 − 2159778. RMRP has no coding part, so its thick start
  // and end are equal; MT-TL1 has no transcript, so its last field is empty.
  for (const [chr, at, ...row] of [
    ['chr11', 2160000, 2159778, 2161209, 'INS\t0\t-\t2159851\t2160971\t0\t3\t219,204,42\t0,1006,1389\tNM_000207.3'],
    ['chr9', 35657800, 35657749, 35658019, 'RMRP\t0\t-\t35657749\t35657749\t0\t1\t270\t0\tNR_003051.4'],
    ['chrM', 3242, 3229, 3304, 'MT-TL1\t0\t.\t3229\t3229\t0\t1\t75\t0\t'],
  ] as const) {
    const rows = await track.getFeatures(chr, at, at + 1);
    assert.ok(
      rows.some(({ start, end, rest }) => isDeepStrictEqual([start, end, rest], row)),
      row[2],
    );
  }
});
