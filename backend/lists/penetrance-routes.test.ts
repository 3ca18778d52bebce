/*
 * Takes penetrance evidence through its whole life as one signed-in person: created, replaced,
 * listed and deleted under a gene. It then checks that a bad level and an unknown gene are
 * refused. The tests share a backend, and the first expects both genes to start without evidence.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import {
  createPenetranceEvidence,
  deletePenetranceEvidence,
  listPenetranceEvidences,
  updatePenetranceEvidence,
} from '#shared/api/penetrance';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
const anna = (await backend.people()).user('anna');
after(() => backend.close());

const [gjb2, tp53] = [{ hgncId: 4284 }, { hgncId: 11998 }];

test("evidence is kept under its gene and replaced whole, with an id and an account that are the service's own", async () => {
  // The id and account sent here must be ignored, while the level of 0 must survive as a real
  // value. Sending the same body twice gives two separate evidences.
  const body = { id: 'mine', accountId: 0, incompletePenetrance: true, level: 0, pmids: [123], comment: 'Mild' };
  const first = await anna.call(createPenetranceEvidence, { params: gjb2, body });
  const second = await anna.call(createPenetranceEvidence, { params: gjb2, body });
  assert.deepEqual(second, { ...body, id: second.id, accountId: anna.id });

  const params = { ...gjb2, evidenceId: first.id };
  // With only a comment sent, the level disappears, `incompletePenetrance` falls back to false and
  // the PMIDs to an empty list. The evidence keeps its id and its place before the second one.
  await anna.call(updatePenetranceEvidence, { params, body: { comment: 'Withdrawn' } });
  assert.deepEqual(await anna.call(listPenetranceEvidences, { params: gjb2 }), [
    { id: first.id, accountId: anna.id, incompletePenetrance: false, pmids: [], comment: 'Withdrawn' },
    second,
  ]);
  assert.deepEqual(await anna.call(listPenetranceEvidences, { params: tp53 }), []);

  // The evidence exists, but under GJB2; asking for it under TP53 gives 404 and leaves it in place
  // for the next call.
  assert.equal((await anna.attempt(deletePenetranceEvidence, { params: { ...params, ...tp53 } })).status, 404);
  await anna.call(deletePenetranceEvidence, { params });
  assert.deepEqual(await anna.call(listPenetranceEvidences, { params: gjb2 }), [second]);
});

test('a percentage in place of a fraction, and a gene that does not exist, are refused', async () => {
  // A level is a fraction, so 80 is refused.
  assert.equal((await anna.attempt(createPenetranceEvidence, { params: tp53, body: { level: 80 } })).status, 400);
  assert.equal((await anna.attempt(createPenetranceEvidence, { params: { hgncId: 0 }, body: {} })).status, 404);
});
