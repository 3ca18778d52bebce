/*
 * Runs the file routes against one started backend and real files on disk. The folder is opened
 * once, before the tests, and the first four share its sample, so that each sees what the earlier
 * ones changed: the deletion test leaves the VCF opened alone again, and the edit test renames the
 * folder's sample. The last test opens a folder of its own.
 */
import assert from 'node:assert/strict';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { after, test } from 'node:test';
import { editSample } from '#shared/api/sample-edits';
import * as api from '#shared/api/sample-files';
import { getSampleDetails } from '#shared/api/samples';
import { getWorkspace } from '#shared/api/workspaces';
import { startTestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { openFile, openFolder } from './open.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

function write(path: string, content: string): string {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
  return path;
}

const VCF = randomVcf({ records: 2 });
const folder = join(backend.filesDir, 'case');
const vcfPath = write(join(folder, 'calls.vcf'), VCF);
// Two files of one name in different folders, so that a bare name cannot tell them apart. The #
// would cut off the rest of a link that did not encode it.
for (const person of ['child', 'mother']) write(join(folder, person, 'notes #1.txt'), person);
const { samplePublicId: folderId, workspaceId } = await openFolder(backend, folder);

/**
 * Inputs come first and results second, so [[], ['calls.vcf']] is a sample with one result and no
 * input.
 */
async function namesOf(id: string) {
  const { inputFiles, files } = await backend.call(api.listAnalysisFiles, { query: { id } });
  return [inputFiles, files].map((list) => list.map(({ name }) => name));
}

test('the flat lists tell namesakes apart, and the link of each document opens it without the token', async () => {
  assert.deepEqual(await namesOf(folderId), [[], ['calls.vcf', 'child/notes #1.txt', 'mother/notes #1.txt']]);
  const { files } = await backend.call(api.listSampleDocuments, { query: { id: folderId } });
  const contents = await Promise.all(files.map(async ({ link = '' }) => (await fetch(link)).text()));
  // Each note contains the name of its person, which proves that every link leads to its own file
  // and not to the namesake.
  assert.deepEqual(contents, [VCF, 'child', 'mother']);
});

test('deleting an input file takes it off its own sample, and never off the disk', async () => {
  const { samplePublicId: sampleId, sourceId: rawId } = await openFile(backend, vcfPath);
  const remove = () => backend.call(api.removeInputFile, { params: { rawId } });
  // A stranger is told that there is no such file, not that it is forbidden. The next line checks
  // that the attempt removed nothing.
  await assert.rejects(people.user('stranger').call(api.removeInputFile, { params: { rawId } }), /answered 404/);
  assert.deepEqual(await namesOf(sampleId), [['calls.vcf'], []]);

  await remove();
  assert.deepEqual(await namesOf(sampleId), [[], []]);
  assert.equal(readFileSync(vcfPath, 'utf8'), VCF);
  const params = { sampleId, rawId, location: 'calls.vcf' };
  await assert.rejects(backend.call(api.presignInputFile, { params }), /answered 404/);
  // The folder holds the same file, as a result.
  await assert.rejects(remove(), /answered 404/);
  // The same path is listed by two samples. Taking it off the one where it is an input must leave
  // the other's results as they were.
  assert.equal((await namesOf(folderId))[1]?.[0], 'calls.vcf');

  // Opening the file again brings it back to the sample it had before: the old sampleId lists it
  // once more.
  await openFile(backend, vcfPath);
  assert.deepEqual(await namesOf(sampleId), [['calls.vcf'], []]);
});

test('an attachment is found by its name, within its sample', async () => {
  const { summary } = await backend.call(getSampleDetails, { query: { id: folderId } });
  // The name climbs a folder and holds a space and a percent sign, so it has to be encoded in the
  // address and compared as plain text.
  const letter = { name: '../letter 100%.pdf', length: 4, modifiedDate: '2024-03-05T10:00:00.000Z' };
  // The bytes lie under the id of the row inserted below, not under the attachment's name.
  write(join(backend.settings.dataDir, 'attachments/copy'), 'text');
  people.stores.database.run`
    INSERT INTO sample_attachments (id, ownerId, sampleId, name, length, modifiedDate)
    SELECT 'copy', ownerId, position, ${letter.name}, 4, ${letter.modifiedDate} FROM samples WHERE position = ${summary.id}`;
  const download = (sampleId: string, name: string) =>
    backend.call(api.downloadArtFile, { params: { sampleId, name } });

  assert.deepEqual(await backend.call(api.listArtFiles, { params: { sampleId: folderId } }), [letter]);
  assert.equal(await (await download(folderId, letter.name)).text(), 'text');
  // The name on disk is no way in; only the name that the user knows finds the attachment. The
  // next line asks for that name on another sample.
  await assert.rejects(download(folderId, 'copy'), /answered 404/);
  await assert.rejects(download((await openFile(backend, vcfPath)).samplePublicId, letter.name), /answered 404/);
});

test('an edit lasts when the folder is opened again, and a type must be a known one', async () => {
  const summary = { publicId: folderId, name: 'Anna_1', project: 'P-7' };
  const edit = (experimentType: string) => backend.call(editSample, { body: { summary, target: '', experimentType } });
  await assert.rejects(edit('exome'), /answered 400/);
  await edit('WGS');
  // The folder leads back to the same sample and workspace, and the edited name stays instead of
  // going back to that of the folder, "case".
  const reopened = await openFolder(backend, folder);
  assert.partialDeepStrictEqual(reopened, { samplePublicId: folderId, workspaceId, sampleName: 'Anna_1' });
  assert.equal((await backend.call(getWorkspace, { params: { workspaceId } })).sampleName, 'Anna_1');
  const details = await backend.call(getSampleDetails, { query: { id: folderId } });
  assert.partialDeepStrictEqual(details.summary, { ...summary, experimentType: 'WGS' });
});

test("a renamed sample's results are found under its new name, and never a relative's in their place", async () => {
  const path = join(backend.filesDir, 'S1');
  // Each file contains its own name, so the text that is read back tells which one was served.
  for (const name of ['S1.sexcov.json', 'mother.sexcov.json', 'mother.baf.json']) write(join(path, 'qc', name), name);
  const { samplePublicId: sampleId } = await openFolder(backend, path);
  const summary = { publicId: sampleId, name: 'Bert', project: 'P-7' };
  await backend.call(editSample, { body: { summary, experimentType: 'WGS' } });
  const read = async (location: string) =>
    (await backend.call(api.getResultFile, { params: { sampleId, location } })).text();

  // The folder is still called S1, so the sample's name is cut off and the ending is put after the
  // folder's: "Bert.sexcov.json" leads to "S1.sexcov.json".
  assert.equal(await read('Bert.sexcov.json'), 'S1.sexcov.json');
  // "Bert.baf.json" would be "S1.baf.json", which is not there, and the mother's must not stand in
  // for it. "father.sexcov.json" does not start with the sample's name at all.
  for (const location of ['Bert.baf.json', 'father.sexcov.json']) await assert.rejects(read(location), /answered 404/);
});
