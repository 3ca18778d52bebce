// A pipeline that writes every result to one path, under one column name.
import assert from 'node:assert/strict';
import { mkdirSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { test } from 'node:test';
import type { ChangedFiles } from '#shared/desktop-api';
import { startTestBackend, type TestBackend } from '../backend.fixture.ts';
import { IMPORT, openFile, openFolder, type OpenResult } from '../samples/open.fixture.ts';

/**
 * Files share this column name unless a test replaces it, so only the calls can tell two patients
 * apart. The last line break lets the header stand alone as a VCF without records.
 */
const HEADER = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\tFORMAT\tSAMPLE\n';
const JAK2 = '9 5073770';

/** By place: genotype and read depth. */
const MEYER = { '1 100': '0/1:31', '1 200': '1/1:28', '2 300': '0|1:40', [JAK2]: '0/1:55' };
/** Shares most genotypes, as strangers do. */
const SCHULZ = { '1 100': '0/1:22', '1 200': '1/1:35', '2 400': '0/1:19', [JAK2]: '0/1:61' };

/**
 * Eleven equal calls, at `3 1` to `3 11`. Without depths that many matching genotypes are enough
 * to know a patient again, while the three that `filtered` leaves of Meyer's are not.
 */
const MANY = Object.fromEntries(Array.from({ length: 11 }, (_, index) => [`3 ${index + 1}`, '0/1:30']));

function vcfOf(calls: Record<string, string>, { info = '.', format = 'GT:DP' } = {}): string {
  // `'1 100': '0/1:31'` becomes chromosome 1, position 100, no ID, G to T, and ends in `GT:DP` and
  // `0/1:31`. The format has to name the same fields as the call.
  const rows = Object.entries(calls).map(([place, call]) =>
    [...place.split(' '), '.', 'G', 'T', '50', 'PASS', info, format, call].join('\t'),
  );
  return HEADER + rows.map((row) => `${row}\n`).join('');
}

const withoutDepth = (calls: Record<string, string>) =>
  vcfOf(Object.fromEntries(Object.entries(calls).map(([place, call]) => [place, call.replace(/:.*/, '')])), {
    format: 'GT',
  });

/**
 * Shared by all tests here, so that the times keep rising from one write to the next.
 */
let written = 0;

/** Each a minute after the last one, as runs of a pipeline are. */
function write({ filesDir }: TestBackend, name: string, content: string): string {
  const path = join(filesDir, name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
  // In seconds, as `utimesSync` takes them. The version of a question is hashed from path, size
  // and time, and two patients' files can be equal in size, so the time has to differ. The first
  // write is dated 60 seconds ahead, the second 120.
  const time = Date.now() / 1000 + 60 * ++written;
  utimesSync(path, time, time);
  return path;
}

/**
 * Puts a variant into the notebook, so that it counts as used. An untouched notebook can pass to
 * the next file at that path without a question, as the test of a new patient shows.
 */
async function addJak2(backend: TestBackend, { workspaceId, sourceId }: OpenResult): Promise<void> {
  await backend.post(`/api-x/v1/workspace/${workspaceId}/variants`, {
    actor: {},
    variant: { id: workspaceId, variantRef: { type: 'NUCLEAR_SNV', sourceId, variantId: JAK2 } },
  });
}

/**
 * Answers the question that `changed` posed, at the endpoint for its kind. The version goes back
 * with it and ties the answer to the files that were asked about.
 */
const answer = (backend: TestBackend, { kind, path, version }: ChangedFiles, isNew: boolean) =>
  backend.post<OpenResult>(kind === 'folder' ? `${IMPORT}-folder` : IMPORT, { path, patient: { isNew, version } });

test('only what may be another patient leads to a question', async () => {
  const { '1 100': _, ...filtered } = MEYER;
  // Meyer and Schulz agree in three genotypes but in none of the depths there: 31 and 22, 28 and
  // 35, 55 and 61. In the filtered file the three places left keep their depths, and `0|1` and
  // `1/0` count as the same genotype. A single place that agrees in depth too, 55, does not settle
  // it. The last two cases bring a second file with no calls to go by.
  const cases: [string, first: string, second: string, isAsked: boolean][] = [
    ['annotated anew', vcfOf(MEYER), vcfOf(MEYER, { info: 'CSQ=T|missense' }), false],
    ['filtered, and without phase', vcfOf(MEYER), vcfOf({ ...filtered, '2 300': '1/0:40' }), false],
    ['without depths, annotated anew', withoutDepth(MANY), withoutDepth(MANY) + '\n', false],
    ["another's, who has the only variant too", vcfOf(MEYER), vcfOf(SCHULZ), true],
    ["another's without depths", withoutDepth(MANY), withoutDepth({ ...MANY, '3 5': '1/1' }), true],
    ["another's without depths, who shares a few", withoutDepth(MEYER), withoutDepth(filtered), true],
    [
      "another's with the one variant in that depth",
      vcfOf({ [JAK2]: '0/1:55' }),
      vcfOf({ [JAK2]: '0/1:55', '3 1': '0/1:9' }),
      true,
    ],
    ['an empty one', vcfOf(MEYER), HEADER, true],
    ['other regions', '1\t5\t10\n', '1\t5\t11\n', true],
  ];
  await using backend = await startTestBackend();
  // A folder for each case keeps its patients out of the next case's path.
  for (const [index, [name, first, second, isAsked]] of cases.entries()) {
    const path = write(backend, `${index}/merge_output.vcf`, first);
    const opened = await openFile(backend, path);
    await addJak2(backend, opened);
    write(backend, `${index}/merge_output.vcf`, second);
    const { changed, workspaceId } = await openFile(backend, path);
    // A question comes without a notebook: either `changed` is set and `workspaceId` is missing,
    // or the file opens where it did before.
    assert.equal(changed !== undefined, isAsked, name);
    assert.equal(workspaceId, isAsked ? undefined : opened.workspaceId, name);
  }
});

test("a file that is looked at from an open table of the last patient's is not yet opened", async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'latest/merge_output.vcf', vcfOf(MEYER));
  const meyer = await openFile(backend, path);
  write(backend, 'latest/merge_output.vcf', vcfOf(SCHULZ));
  const content = `/api-x/v1/desktop/local-files/files/${meyer.sourceId}/content/merge_output.vcf`;
  // The handle belongs to Meyer's content, so reading other content through it is a conflict. That
  // read must not make Schulz's calls known as hers, or the last line would get no question.
  assert.equal((await backend.send('GET', content)).status, 409);
  // The table still shows her rows.
  await addJak2(backend, meyer);
  assert.ok((await openFile(backend, path)).changed);
});

test('a new patient gets another sample, and the one before is found again', async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'latest/merge_output.vcf', vcfOf(SCHULZ));
  const untouched = await openFile(backend, path);
  write(backend, 'latest/merge_output.vcf', vcfOf(MEYER));
  const meyer = await openFile(backend, path);
  // Nothing had been done in Schulz's first notebook, so Meyer's file takes it over without a
  // question.
  assert.equal(meyer.workspaceId, untouched.workspaceId);
  await addJak2(backend, meyer);
  await backend.restart();

  write(backend, 'latest/merge_output.vcf', vcfOf(SCHULZ));
  const { changed } = await openFile(backend, path);
  // A tab of the old notebook shows none of the new rows.
  const oldTab = meyer.statusUrl.replace(meyer.importId, meyer.sourceId);
  assert.equal((await backend.send('GET', oldTab)).status, 409);
  const schulz = await answer(backend, changed, true);
  for (const id of ['samplePublicId', 'workspaceId', 'sourceId'] as const) assert.notEqual(schulz[id], meyer[id]);
  // Whose notebook is on screen takes no file of hers.
  assert.deepEqual(schulz.othersNotebooks, [meyer.workspaceId]);
  await addJak2(backend, schulz);
  await backend.restart();
  assert.equal((await openFile(backend, path)).workspaceId, schulz.workspaceId);

  // INFO differs but the calls are hers, which is enough to lead back to her notebook without a
  // question.
  write(backend, 'latest/merge_output.vcf', vcfOf(MEYER, { info: 'AGAIN' }));
  assert.equal((await openFile(backend, path)).workspaceId, meyer.workspaceId);

  // Called anew by other software. An answer to an earlier question does not count.
  write(backend, 'latest/merge_output.vcf', vcfOf({ '1 100': '0/1:90' }));
  // The version in `changed` is that of Schulz's file, so this answer brings a new question
  // instead of a sample. Depth 90 matches neither patient, and only the answer given next settles
  // it.
  const { changed: again } = await answer(backend, changed, true);
  assert.equal((await answer(backend, again, false)).workspaceId, meyer.workspaceId);
  assert.equal((await openFile(backend, path)).workspaceId, meyer.workspaceId);
});

test("a folder is another patient's as soon as one of its VCFs is", async () => {
  await using backend = await startTestBackend();
  const folder = dirname(write(backend, 'latest/snv.vcf', vcfOf(MEYER)));
  write(backend, 'latest/targets.bed', '1\t5\t10\n');
  const meyer = await openFolder(backend, folder);
  // A notebook that was moved on is no longer untouched when the next files arrive.
  await backend.post(`/api-x/v1/workspace/${meyer.workspaceId}/move-to-final`, { actor: {} });

  // The same patient's VCF speaks for the regions.
  write(backend, 'latest/snv.vcf', vcfOf(MEYER, { info: 'AGAIN' }));
  write(backend, 'latest/targets.bed', '1\t5\t11\n');
  assert.equal((await openFolder(backend, folder)).samplePublicId, meyer.samplePublicId);

  write(backend, 'latest/snv.vcf', vcfOf(SCHULZ));
  const { changed } = await openFolder(backend, folder);
  // The regions are the same as when they were last opened, so only the VCF is in doubt.
  assert.deepEqual([changed.names, changed.haveCalls], [['snv.vcf'], true]);
  const schulz = await answer(backend, changed, true);
  assert.notEqual(schulz.samplePublicId, meyer.samplePublicId);
  assert.equal((await openFolder(backend, folder)).samplePublicId, schulz.samplePublicId);
  await backend.post(`/api-x/v1/workspace/${schulz.workspaceId}/move-to-final`, { actor: {} });

  write(backend, 'latest/snv.vcf', vcfOf(MEYER));
  assert.equal((await openFolder(backend, folder)).samplePublicId, meyer.samplePublicId);

  // On a stick each patient's file may have another name.
  rmSync(join(folder, 'snv.vcf'));
  rmSync(join(folder, 'targets.bed'));
  write(backend, 'latest/weber.vcf', vcfOf({ '3 100': '0/1:30' }));
  const { changed: other } = await openFolder(backend, folder);
  // Nothing in the folder follows on from the files of the last sample, so even a file under a new
  // name is in doubt.
  assert.deepEqual(other.names, ['weber.vcf']);
  const weber = await answer(backend, other, true);
  assert.ok(![meyer.samplePublicId, schulz.samplePublicId].includes(weber.samplePublicId));
  assert.equal((await openFolder(backend, folder)).samplePublicId, weber.samplePublicId);
});

test('a folder opens in the notebook of whoever had its files alone before, and of nobody else', async () => {
  await using backend = await startTestBackend();
  const folder = dirname(write(backend, 'latest/snv.vcf', vcfOf(MEYER)));
  const meyer = await openFolder(backend, folder);
  await backend.post(`/api-x/v1/workspace/${meyer.workspaceId}/move-to-final`, { actor: {} });
  const path = write(backend, 'latest/snv.vcf', vcfOf(SCHULZ));
  const { changed } = await openFile(backend, path);
  assert.equal(changed.last?.name, 'latest');
  await answer(backend, changed, true);
  // It is known by now that these are not Meyer's.
  const schulz = await openFolder(backend, folder);
  // The answer about the single file holds for the folder as well. Meyer's sample already has the
  // name `latest`, so this one gets a suffix.
  assert.deepEqual([schulz.changed, schulz.sampleName], [undefined, 'latest_2']);
  write(backend, 'latest/snv.vcf', vcfOf(MEYER));
  assert.equal((await openFolder(backend, folder)).samplePublicId, meyer.samplePublicId);
});

test('a VCF that has only been seen does not speak for the regions beside it', async () => {
  await using backend = await startTestBackend();
  const folder = dirname(write(backend, 'latest/targets.bed', '1\t5\t10\n'));
  const { workspaceId } = await openFolder(backend, folder);
  await backend.post(`/api-x/v1/workspace/${workspaceId}/move-to-final`, { actor: {} });
  write(backend, 'latest/targets.bed', '1\t5\t11\n');
  // Its calls come into view with the question. If that alone made them the last patient's, the
  // VCF would vouch for the changed regions and the second opening would pass without asking.
  write(backend, 'latest/snv.vcf', vcfOf(SCHULZ));
  // The first question is dismissed.
  for (const time of ['first', 'second']) assert.ok((await openFolder(backend, folder)).changed, time);
});

test('"Same patient" speaks of the folder, and not of who had one of its files alone', async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'latest/snv.vcf', vcfOf(MEYER));
  const meyer = await openFile(backend, path);
  await addJak2(backend, meyer);
  rmSync(path);
  const folder = dirname(write(backend, 'latest/targets.bed', '1\t5\t10\n'));
  const schulz = await openFolder(backend, folder);
  await backend.post(`/api-x/v1/workspace/${schulz.workspaceId}/move-to-final`, { actor: {} });

  write(backend, 'latest/snv.vcf', vcfOf(SCHULZ));
  const { changed } = await openFolder(backend, folder);
  assert.equal(changed.last?.name, 'latest');
  // `latest` is the folder's sample, which so far had regions only. The answer ties the calls to
  // it, so the file alone no longer opens with Meyer, who had this path first.
  assert.equal((await answer(backend, changed, false)).samplePublicId, schulz.samplePublicId);
  assert.notEqual((await openFile(backend, path)).samplePublicId, meyer.samplePublicId);
});

test("nobody's file opens beside the notebook of people with other names who had its path", async () => {
  await using backend = await startTestBackend();
  const path = write(backend, 'latest/merge_output.vcf', vcfOf(MEYER));
  const meyer = await openFile(backend, path);
  write(backend, 'latest/merge_output.vcf', vcfOf(SCHULZ).replace('SAMPLE', 'SCHULZ'));
  const schulz = await openFile(backend, path);
  // Another column name needs no question, and even Meyer's untouched notebook is not taken over.
  assert.deepEqual([schulz.workspaceId === meyer.workspaceId, schulz.othersNotebooks], [false, [meyer.workspaceId]]);
});
