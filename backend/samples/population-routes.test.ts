/*
 * Runs the population routes against a real backend with one folder sample: the status before
 * anything is loaded, then after loading, marking and a restart, and finally after the mark is
 * removed. The events of the sample then show which calls counted as a change.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { addToPopulation, getImportedStatus, removeFromPopulation } from '#shared/api/population';
import { listSampleEvents } from '#shared/api/samples';
import { startTestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { openFile, openFolder, settledStatus } from './open.fixture.ts';

test('the mark and the loaded variants outlast a restart, and each change is told once', async () => {
  await using backend = await startTestBackend();
  const folder = join(backend.filesDir, 'patient');
  mkdirSync(folder);
  writeFileSync(join(folder, 'a.vcf'), randomVcf({ records: 5 }));
  const query = { id: (await openFolder(backend, folder)).samplePublicId };
  const status = () => backend.call(getImportedStatus, { query });
  assert.deepEqual(await status(), { imported: false, population: false });

  // The file is opened by itself here, and the sample of its folder is still expected to count as
  // imported.
  await settledStatus(backend, (await openFile(backend, join(folder, 'a.vcf'))).statusUrl);
  await backend.call(addToPopulation, { query, body: {} });
  // The same call again must succeed without a second event.
  await backend.call(addToPopulation, { query, body: {} });
  await backend.restart();
  assert.deepEqual(await status(), { imported: true, population: true });

  await backend.call(removeFromPopulation, { query });
  assert.deepEqual(await status(), { imported: true, population: false });
  const events = await backend.call(listSampleEvents, { query: { sample: query.id } });
  // Other events of the sample are left out, so only the order and number of the population ones
  // matter.
  assert.deepEqual(
    events.map(({ type }) => type).filter((type) => type.startsWith('population')),
    ['population_db_add', 'population_db_removal'],
  );
});
