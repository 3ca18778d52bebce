/*
 * Checks that the backend copes when its temporary folder vanishes, and refuses one that belongs
 * to another account. The first test goes through a running backend, the second gives `isAnothers`
 * plain lists of owners.
 */
import assert from 'node:assert/strict';
import { chown, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { test } from 'node:test';
import { uploadManagedFile } from '#shared/api/managed-files';
import { startTestBackend } from './backend.fixture.ts';
import { isAnothers } from './scratch-folder.ts';
import { writeRandomVcf } from './files/vcf/random-vcf.fixture.ts';
import { openFile } from './samples/open.fixture.ts';

test('work goes on after the system has cleaned the temporary folder, but not in one that another account made there', async (t) => {
  await using backend = await startTestBackend();
  const { tempDir } = backend.settings;
  const open = (name: string) => openFile(backend, writeRandomVcf(join(backend.filesDir, name), { records: 5 }));
  const { fileLocation } = await open('first.vcf');
  const exportTable = `/api-x/v1/sample/any/table/databases/records/export-csv?databaseId=${fileLocation}`;
  const file = new File(['chr1\t100\t200\n'], 'panel.bed');
  const upload = () => backend.attempt(uploadManagedFile, { query: {}, body: { file, fileType: 'BED_TARGET' } });

  // The folder is removed before each use, so each has to bring it back by itself. Opening a file
  // gives no `Response`, so there only a thrown error fails the test.
  for (const use of [upload, () => backend.send('POST', exportTable, {}), () => open('second.vcf')]) {
    await rm(tempDir, { recursive: true });
    const answer = await use();
    if (answer instanceof Response) assert.equal(answer.status, 200, await answer.text());
  }
  // A folder owned by root counts as nobody else's, so a run as root must first give it away.
  // Otherwise the changed `getuid` alone makes the folder look foreign.
  if (process.getuid?.() === 0) await chown(tempDir, 1, 1);
  t.mock.property(process, 'getuid', () => 4711);
  assert.match(await (await upload()).text(), /temporary folder belongs to another account/);
  t.mock.restoreAll();
});

test('a folder below one of the administrator is no neighbour’s', () => {
  // Any owner in the list other than root and the account itself makes the folder another's, even
  // if the account owns one of the others.
  const cases: [owners: number[], account: number, isAnothers: boolean][] = [
    [[7, 7], 7, false],
    [[0, 0, 7], 7, false],
    [[0, 0], 7, false],
    [[0, 8, 7], 7, true],
    [[8], 7, true],
    [[8, 0], 0, true],
  ];
  for (const [owners, account, expected] of cases) assert.equal(isAnothers(owners, account), expected, owners.join());
});
