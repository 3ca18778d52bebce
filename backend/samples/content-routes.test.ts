/*
 * Checks how a sample's files are named, found and served over HTTP. A folder of small files is
 * written and opened once, before the tests run, and the tests look up locations in its `context`.
 * Many of them have an address signed by `presign` and fetch it without a token, to see the
 * content, the status or the genome header. The tests on ownership use the portal's accounts
 * instead, with samples from `storeSample`.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { after, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { browseResultFiles, getSampleFile, presignResultFile } from '#shared/api/sample-files';
import { getAnalysisContext, getSampleDetails } from '#shared/api/samples';
import { GENOME_BUILD_HEADER } from '#shared/backend-access';
import { startTestBackend } from '../backend.fixture.ts';
import { bigBedBytes } from '../files/bed/big-bed-writer.ts';
import { compressBlocks, END_BLOCK } from '../files/compression/bgzf.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { openFile, openFolder } from './open.fixture.ts';
import { storeSample } from './stored-sample.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

function write(name: string, content: string | Buffer): string {
  const path = join(backend.filesDir, name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
  return path;
}

const vcfOf = (sample: string) => randomVcf({ records: 2, samples: [sample] });
/**
 * Eight bytes and no more, which pass as a signal track in the listing but tell no genome. The
 * first four also turn a bigBed into a bigWig further down.
 */
const BIG_WIG = Buffer.from('26fc8f8804000000', 'hex');
const COVERAGE = gzipSync('[]');

// Names with a space, "#" and "%" test the encoding. The BAM's index leaves out ".bam", the ".tbi"
// holds text that is no index, and "notes.txt" lies in two folders, so its bare name is ambiguous.
for (const [name, content] of Object.entries({
  'reads #1.bam': Buffer.concat([compressBlocks(Buffer.from('BAM\x01\0\0\0\0')), END_BLOCK]),
  'reads #1.bai': 'the index',
  'calls.vcf': vcfOf('ANNA'),
  'indexed.vcf.gz': gzipSync(vcfOf('ANNA')),
  'indexed.vcf.gz.tbi': 'of another file',
  'peaks.narrowPeak': 'chr1\t5\t10\n',
  'cnv/S1 100%.bw': BIG_WIG,
  'qc/S1.coverage-per-transcript.json.gz': COVERAGE,
  'qc/S1.sexcov.json': '{"of":"S1"}',
  'qc/child/notes.txt': 'child',
  'qc/mother/notes.txt': 'mother',
})) {
  write(`case/${name}`, content);
}
// It exists beside the opened folder, so the 404 for "..%2Foutside.txt" cannot come from the file
// being absent.
write('outside.txt', 'not listed');

const { samplePublicId: sampleId } = await openFolder(backend, join(backend.filesDir, 'case'));
const context = await backend.call(getAnalysisContext, { params: { id: sampleId } });
const artifactOf = (name: string) =>
  context.analysisRuns?.flatMap((run) => run.artifacts ?? []).find(({ file }) => file?.displayName === name);
const locationOf = (name: string) => artifactOf(name)?.file?.location ?? '';
const presign = (location: string, id = sampleId) =>
  backend.call(presignResultFile, { params: { sampleId: id, location } });

test('only what has an index ends in "/content", and a table is a track by the file behind it', () => {
  // The order counts as well. In a location the name is encoded: "S1 100%.bw" becomes
  // "S1%20100%25.bw".
  assert.deepEqual(
    context.evidenceSources?.map(({ fileRef }) => [fileRef?.displayName, fileRef?.location.split('/').at(-1)]),
    [
      ['calls.vcf', 'calls.vcf'],
      ['indexed.vcf.gz', 'content'],
      ['reads #1.bam', 'content'],
      ['S1 100%.bw', 'S1%20100%25.bw'],
    ],
  );
  assert.partialDeepStrictEqual(artifactOf('S1.sexcov.json'), { fileType: 'JSON', artifactRole: 'SEX_COVERAGE_STATS' });
});

test('the coverage file is known by its location, and arrives still packed', async () => {
  const location = locationOf('S1.coverage-per-transcript.json.gz');
  assert.match(location, /coverage-per-transcript\.json\.gz$/);
  assert.deepEqual(Buffer.from(await (await backend.send('GET', location)).arrayBuffer()), COVERAGE);
});

test('a file is found by its location, its path or its name, and its index by their ending', async () => {
  // The second location stops before the file's name. The last two ask for the BAM's name plus
  // ".bai", though the index is stored as "reads #1.bai".
  for (const [location, text] of [
    [locationOf('S1.sexcov.json'), '{"of":"S1"}'],
    [locationOf('S1.sexcov.json').replace('/S1.sexcov.json', ''), '{"of":"S1"}'],
    ['S1.sexcov.json', '{"of":"S1"}'],
    ['qc/mother/notes.txt', 'mother'],
    [`${locationOf('reads #1.bam')}.bai`, 'the index'],
    ['reads #1.bam.bai', 'the index'],
  ] as const) {
    assert.equal(await (await fetch((await presign(location)).url)).text(), text, location);
  }
  const { summary } = await backend.call(getSampleDetails, { query: { id: sampleId } });
  const params = { sampleId: Number(summary.id), location: 'reads #1.bam.bai' };
  assert.equal(await (await backend.call(getSampleFile, { params })).text(), 'the index');
});

test('nothing is signed that the sample does not list, or lists twice, nor an index that does not fit', async () => {
  const other = await openFile(backend, write('S2.cnv.bw', BIG_WIG));
  // 404 stands for what the sample does not hold, including another sample's file by location or
  // name. 409 is for "notes.txt", which fits two files, so neither is picked.
  for (const [location, status] of [
    ['..%2Foutside.txt', 404],
    [other.fileLocation, 404],
    ['S2.cnv.bw', 404],
    ['indexed.vcf.gz.tbi', 404],
    ['notes.txt', 409],
  ] as const) {
    const response = await backend.send('POST', `/api-x/v2/files/sample/${sampleId}/presign/result/${location}`);
    assert.equal(response.status, status, location);
  }
  assert.match((await presign('S2.cnv.cnv.bw', other.samplePublicId)).url, /\/S2\.cnv\.bw\?/);
});

test('a signed address serves ranges of its one file without the token, for a day', async (t) => {
  const { url, expiresAt } = await presign('reads #1.bam.bai');
  // Both ends of a range are included: bytes 4 to 8 of "the index" are "index".
  const range = await fetch(url, { headers: { Range: 'bytes=4-8' } });
  assert.deepEqual([range.status, await range.text()], [206, 'index']);

  // Each changes one value that the signature covers: the part, the file or the time of expiry.
  for (const forged of [
    url.replace('part=index', 'part=content'),
    url.replace(/signed\/\w+/, `signed/${artifactOf('calls.vcf')?.id}`),
    url.replace(String(expiresAt), String(expiresAt + 1)),
  ]) {
    assert.equal((await fetch(forged)).status, 403, forged);
  }
  t.mock.timers.enable({ apis: ['Date'], now: Date.now() + 24 * 3600 * 1000 });
  assert.equal((await fetch(url)).status, 403);
});

test("a signed address does not open another patient's VCF that has taken the file's place", async () => {
  const { samplePublicId, fileLocation } = await openFile(backend, write('a.vcf', vcfOf('ANNA')));
  const { url } = await presign(fileLocation, samplePublicId);
  assert.match(await (await fetch(url)).text(), /ANNA/);
  // Same path, other patient: the address must answer 409 and not hand out the new content.
  write('a.vcf', vcfOf('BERT'));
  assert.equal((await fetch(url)).status, 409);
});

test('in the portal only the owner gets an address, whatever sample or location another person names', async () => {
  const people = await backend.people();
  const [anna, bert] = [people.user('anna'), people.user('bert')];
  const sampleOf = (id: number, name: string) =>
    storeSample(people, id, name, { path: write(`${name}.vcf`, vcfOf(name)), sampleNames: [name] });
  const [hers, his] = [sampleOf(anna.id, 'HERS'), sampleOf(bert.id, 'HIS')];
  const sign = (who: Pick<typeof anna, 'attempt'>, sampleId: string | number, location = 'HERS.vcf') =>
    who.attempt(presignResultFile, { params: { sampleId, location } });

  const { url } = await anna.call(presignResultFile, { params: { sampleId: hers.publicId, location: 'HERS.vcf' } });
  assert.match(await (await fetch(url)).text(), /HERS/);
  assert.equal((await fetch(url.replace(hers.files[0]?.id ?? '', his.files[0]?.id ?? ''))).status, 403);
  assert.equal((await sign(people.nobody, hers.publicId)).status, 401);
  // Her sample by public id and by number, then the folder opened above. All give 404 and not 403,
  // so the answer does not tell him that such a sample exists.
  for (const sample of [hers.publicId, hers.id, sampleId]) assert.equal((await sign(bert, sample)).status, 404);
  // Now he names his own sample, which he may read, together with files that are not in it: by
  // name, path and location.
  for (const location of ['HERS.vcf', hers.path, hers.files[0]?.location, locationOf('S1.sexcov.json')]) {
    assert.equal((await sign(bert, his.publicId, location)).status, 404, location);
  }
});

test('an address opens its file only as long as whoever asked for it may read it', async (t) => {
  const people = await backend.people();
  const [clara, nurse] = [people.user('clara'), people.user('nurse')];
  people.organization('ward', clara, nurse);
  const path = write('shared.vcf', vcfOf('SHARED'));
  const { id, publicId } = storeSample(people, clara.id, 'SHARED', { path, sampleNames: ['SHARED'] });
  const command = (name: 'ORGANIZATION_ADD' | 'ORGANIZATION_REMOVE' | 'SAMPLE_REMOVE' | 'SAMPLE_RESTORE') =>
    clara.call(executeSampleCommand, { body: { name, sampleId: id, organization: 'ward', comment: 'x' } });
  const presigned = (who: typeof nurse) =>
    who.call(presignResultFile, { params: { sampleId: publicId, location: 'SHARED.vcf' } });
  await command('ORGANIZATION_ADD');
  // Signed once and fetched again after each change, so the right to read must be checked at each
  // fetch and not only at signing.
  const [hers, nurses] = [await presigned(clara), await presigned(nurse)];
  const statuses = async () => Promise.all([hers, nurses].map(async ({ url }) => (await fetch(url)).status));

  assert.deepEqual(await statuses(), [200, 200]);
  // The account is part of what is signed, so the nurse cannot put the owner's in its place.
  assert.equal((await fetch(nurses.url.replace(`account=${nurse.id}`, `account=${clara.id}`))).status, 403);
  await command('ORGANIZATION_REMOVE');
  assert.deepEqual(await statuses(), [200, 404]);
  await command('SAMPLE_REMOVE');
  assert.deepEqual(await statuses(), [404, 404]);
  t.mock.timers.enable({ apis: ['Date'], now: Date.now() + 1000 });
  assert.equal((await fetch((await presigned(clara)).url)).status, 200, 'of a removed sample that she looks at');
  await command('SAMPLE_RESTORE');
  // The sample has been restored, so the 404 for its owner can come only from her disabled
  // account.
  people.stores.accounts.update(clara.id, { enabled: false });
  assert.deepEqual(await statuses(), [404, 404]);
});

test('an alignment comes with the build that its header shows', async () => {
  for (const [length, build] of [
    [249_250_621, 'hg19'],
    [248_956_422, 'hg38'],
    [3000, 'other'],
  ] as const) {
    // All three headers say "AS:any", so only the length of chromosome 1 can decide: 249,250,621
    // gives hg19.
    const text = `@SQ\tSN:1\tAS:any\tLN:${length}\n`;
    // The length of the text is written in one byte, so the text must stay under 256 bytes; here
    // it has at most 29.
    const header = Buffer.concat([Buffer.from('BAM\x01'), Buffer.of(text.length, 0, 0, 0), Buffer.from(text)]);
    const path = write(`${length}.bam`, Buffer.concat([compressBlocks(header), END_BLOCK]));
    const { headers } = await backend.send('GET', (await openFile(backend, path)).fileLocation);
    assert.equal(headers.get(GENOME_BUILD_HEADER), build);
  }
});

test('intervals and a signal come with the genome that they tell, if any', async () => {
  const bigBed = (length: number) => bigBedBytes([['chr17', 5, 10]], () => length);
  // Stays a bigBed but for its first four bytes, which the next step replaces with those of a
  // bigWig.
  const bigWig = bigBed(81_195_210);
  BIG_WIG.copy(bigWig, 0, 0, 4);
  // The genome follows from `db` in the track line or from the length of chr17, such as 83,257,441
  // for hg38. "other" is a genome that is neither hg19 nor hg38, and `null` means that the header
  // is absent.
  const files: [name: string, content: string | Buffer, genome: string | null][] = [
    ['target.bed', 'track name=x db=hg19\nchr17\t5\t10\n', 'hg19'],
    ['mouse.bed', 'track db="mm10"\nchr17\t5\t10\n', 'other'],
    ['plain.bed', 'chr17\t5\t10\n', null],
    ['old.bb', bigBed(81_195_210), 'hg19'],
    ['t2t.bb', bigBed(84_276_897), 'other'],
    ['new.bb', bigBed(83_257_441), 'hg38'],
    ['old.bw', bigWig, 'hg19'],
    ['damaged.bw', BIG_WIG, null],
  ];
  for (const [name, content, genome] of files) {
    const { samplePublicId } = await openFile(backend, write(name, content));
    // One byte is enough: the header comes with a partial answer too.
    const { headers } = await fetch((await presign(name, samplePublicId)).url, { headers: { Range: 'bytes=0-0' } });
    assert.equal(headers.get(GENOME_BUILD_HEADER), genome, name);
  }
});

test('files of one name are labelled with their folders', () => {
  assert.ok(artifactOf('qc/child/notes.txt') && artifactOf('qc/mother/notes.txt'));
});

test('a folder is browsed level by level, under the locations of its context', async () => {
  const browse = (path?: string) => backend.call(browseResultFiles, { query: { id: sampleId, path } });
  const top = await browse();
  assert.deepEqual(top.folders, ['cnv', 'qc']);
  // Neither index is listed as a file. The extension is in lower case and leaves out ".gz".
  assert.deepEqual(
    top.files.map(({ name, extension, fileRef }) => [name, extension, fileRef?.location === locationOf(name)]),
    [
      ['calls.vcf', 'vcf', true],
      ['indexed.vcf.gz', 'vcf', true],
      ['peaks.narrowPeak', 'narrowpeak', true],
      ['reads #1.bam', 'bam', true],
    ],
  );
  assert.partialDeepStrictEqual(await browse('qc/child'), { files: [{ name: 'notes.txt', length: 5 }] });
  // A path that leads out of the folder gives an empty level, not an error.
  assert.deepEqual(await browse('..'), { folders: [], files: [] });
});
