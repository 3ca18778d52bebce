/*
 * Marks visits as several people and as the desktop, then checks who can list which. One test
 * covers the order, the stored fields, the access of others and the merging with local visits.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { listVisits, markVisit, type VariantVisit } from '#shared/api/visits';
import { startTestBackend } from '../../backend.fixture.ts';

const genes = (visits: VariantVisit[]) => visits.map(({ gene }) => gene);

test('everybody reads their own visits, newest first, and an administrator those of any account', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const [anna, ben, admin] = [people.user('anna'), people.user('ben'), people.administrator()];
  // Ben shares an organization with anna, which still does not let him read her visits: he gets
  // 403 below.
  people.organization('lab', anna, ben);
  const visit = { variant: { chr: '17', pos: 7675088, ref: 'C', alt: 'T', genome: 'hg38' }, gene: 'TP53' };

  await people.nobody.call(markVisit, { body: { gene: 'NOBODY' } });
  await backend.call(markVisit, { body: { gene: 'LOCAL' } });
  await anna.call(markVisit, { body: visit });
  await anna.call(markVisit, { body: { gene: 'BRCA1', hgvs: null } });

  // The first entry, BRCA1, is skipped because it is the newest. The date is split off, since the
  // backend adds it.
  const [, { date = '', ...stored } = {}] = await anna.call(listVisits);
  assert.deepEqual(stored, visit);
  assert.ok(Date.now() - Date.parse(date) < 60_000);
  assert.deepEqual(await ben.call(listVisits), []);
  assert.deepEqual(genes(await admin.call(listVisits, { query: { accountId: anna.id } })), ['BRCA1', 'TP53']);
  assert.equal((await ben.attempt(listVisits, { query: { accountId: anna.id } })).status, 403);
  assert.equal((await admin.attempt(listVisits, { query: { accountId: 1 } })).status, 404);

  assert.deepEqual(genes(await backend.call(listVisits)), ['LOCAL']);
  people.connectDesktop(anna);
  // Once connected, the desktop lists the account's visits together with those made locally
  // before.
  assert.deepEqual(genes(await backend.call(listVisits)), ['BRCA1', 'TP53', 'LOCAL']);
});
