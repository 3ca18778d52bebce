/*
 * Exercises the saved-classification endpoints against a backend that each test starts for itself,
 * so the expected ids and lists depend on that test's own calls alone. One fixture is a full
 * record with text to search for, the other a bare one with a named contig and a symbolic allele.
 * The tests follow a record through restart, search, deletion, replacement and restoring, then set
 * two windows against each other over one record, and last try ids that the caller has no record
 * for.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as api from '#shared/api/acmg';
import type { CuratedClassification } from '#shared/saved-classification';
import { startTestBackend } from '../backend.fixture.ts';

const GJB2: CuratedClassification = {
  variantId: '',
  chr: '13',
  pos: 20189546,
  ref: 'AC',
  alt: 'A',
  sampleIds: [5],
  phenotype: 'Surdité',
  classificationResult: {
    summary: 'Seen in trans',
    verdict: 'Pathogenic',
    details: [
      { rule: 'PM3', type: 'PASS', level: 'VERY_STRONG', comment: 'four families' },
      { rule: 'BP4', type: 'PASS', level: 'SUPPORTING' },
      { rule: 'PS1', type: '', level: 'STRONG' },
    ],
    transcriptDetails: { geneName: 'GJB2', inheritanceMode: 'AR' },
  },
};
const QUICK = {
  chr: 'HLA-A*01:01',
  pos: 7,
  ref: 'C',
  alt: '<DEL>',
  classificationResult: { verdict: 'Benign' },
} as const;

// The steps build on each other: the replacement near the end acts on a record that is still
// deleted, and the restoring then shows that both changes were kept.
test('a classification is kept as it was saved, found again, deleted and restored', async () => {
  await using backend = await startTestBackend();
  const full = await backend.call(api.saveClassification, { body: GJB2 });
  const quick = await backend.call(api.saveClassification, { body: QUICK });
  // After a restart nothing can be answered from memory, so what follows comes from the database.
  await backend.restart();

  // Takes off what the server adds, so that the remainder must equal the body exactly as it was
  // sent, unmet criteria included.
  const { id, createdDate, user, classificationResultSummaryCarrier, ...curated } = await backend.call(
    api.getSavedClassification,
    { query: { id: String(full.id) } },
  );
  assert.deepEqual(curated, GJB2);
  // PM3 at very strong gives 8 points and the benign BP4 at supporting takes 1 away: 8 - 1 = 7.
  // PS1 has an empty type and counts for nothing.
  assert.deepEqual(classificationResultSummaryCarrier, {
    verdict: 'Pathogenic',
    points: 7,
    transcriptDetails: { geneName: 'GJB2' },
  });
  // Without criteria the points are undefined, and JSON drops such a member, so the key itself has
  // to be absent.
  assert.equal('points' in quick.classificationResultSummaryCarrier, false);

  const find = async (query: string, includeDeleted = false) =>
    (await backend.call(api.listSavedClassifications, { query: { query, includeDeleted } })).map((one) => one.id);
  const ofVariant = async (text: string) =>
    (await backend.call(api.listClassificationsOfVariant, { query: { id: text } })).map((one) => one.id);
  assert.deepEqual(await find(''), [quick.id, id]);
  // Each text hits another field: gene, phenotype, comment and variant. The second needs É and é
  // to count as the same letter.
  for (const text of ['gjb2', 'SURDITÉ', 'in trans', '546-ac-a']) assert.deepEqual(await find(text), [id], text);
  // A percent sign is an ordinary character here; as a wildcard it would find both records.
  assert.deepEqual(await find('%'), []);
  // The same deletion in another spelling: AC to A at 20189546 removes the C at 20189547.
  assert.deepEqual(await ofVariant('chr13-20189547-C-'), [id]);
  assert.deepEqual(await ofVariant('HLA-A*01:01-7-C-<DEL>'), [quick.id]);

  const params = { id: String(id) };
  const { deletedDate } = await backend.call(api.deleteClassification, { params });
  assert.ok(deletedDate);
  assert.deepEqual([await find('gjb2'), await find('gjb2', true), await ofVariant('13-20189546-AC-A')], [[], [id], []]);

  // The date and the user in the body must not get through: the answer below still has those of
  // the first save.
  const forged = { ...GJB2, ...params, phenotype: 'other', createdDate: '2001', user: { name: 'somebody' } };
  const replaced = await backend.call(api.saveClassification, { body: forged });
  assert.deepEqual(replaced, { ...full, phenotype: 'other', createdDate, user, deletedDate });
  assert.deepEqual(await backend.call(api.undeleteClassification, { params, body: {} }), {
    ...full,
    phenotype: 'other',
  });
});

test('whoever replaces what another window has saved learns of each change, with its comment', async () => {
  await using backend = await startTestBackend();
  const { id, classificationResult: seen } = await backend.call(api.saveClassification, { body: GJB2 });
  // Both windows claim to have seen the first answer, so after one save the other is out of date.
  const save = (classificationResult: typeof seen) =>
    backend.attempt(api.saveClassification, {
      body: { ...GJB2, id, classificationResult, seen: { classificationResult: seen } },
    });
  const [pm3, bp4, ps1] = seen.details;
  assert.ok(pm3 && bp4 && ps1);
  // At 479 characters it also shows that a comment is quoted whole in the refusal.
  const comment = 'Trans in four families, '.repeat(20).trim();
  // The other window lowers PM3 with a comment, adds PP3 and drops BP4. PS1 stays as it was, so
  // the refusal must not name it.
  await save({ ...seen, details: [{ ...pm3, level: 'STRONG', comment }, ps1, { rule: 'PP3', type: 'NOT_MET' }] });

  const refusal = await save({ ...seen, verdict: 'Likely_pathogenic' });
  assert.equal(refusal.status, 409);
  const changes = `PM3 (now met, strong: "${comment}"), PP3 (now not met), BP4 (now empty)`;
  assert.equal((await refusal.json()).message, `This has changed meanwhile: ${changes}. Save again to replace it.`);

  // The other window's criteria in a different order. What was seen is still out of date, but no
  // criterion would be lost, so the save goes through.
  const withTheirs = [ps1, { rule: 'PP3', type: 'NOT_MET' } as const, { ...pm3, level: 'STRONG', comment } as const];
  const answer = await save({ ...seen, details: withTheirs, summary: 'Read both.' });
  assert.equal(answer.status, 200, 'Nothing is lost by it.');
});

test("another user's id, an unknown id and an unknown verdict make no record", async () => {
  await using backend = await startTestBackend();
  const anna = (await backend.people()).user('anna');
  const theirs = await anna.call(api.saveClassification, { body: GJB2 });

  // The empty id matters most: taken for a missing one, it would add a record instead of being
  // refused.
  for (const id of [String(theirs.id), '99', '']) {
    assert.equal((await backend.attempt(api.getSavedClassification, { query: { id } })).status, 404);
    assert.equal((await backend.attempt(api.saveClassification, { body: { ...QUICK, id } })).status, 404);
    // An empty id cannot stand in a path, so 0 takes its place.
    assert.equal((await backend.attempt(api.deleteClassification, { params: { id: id || '0' } })).status, 404);
  }
  const unknownVerdict = { ...QUICK, classificationResult: { verdict: 'VUS' } };
  assert.equal((await backend.send('POST', api.saveClassification.path, unknownVerdict)).status, 400);
  // Still empty, so none of the refused saves above added a record on the side.
  assert.deepEqual(await backend.call(api.listSavedClassifications, { query: {} }), []);
  assert.deepEqual(await anna.call(api.listSavedClassifications, { query: {} }), [theirs]);
});
