/*
 * Exercises the genes-list endpoints over one backend that all the tests here share, with three
 * people and an organisation that two of them belong to. Lists are made through the same endpoints
 * that are under test, and `attempt` is used where the status is what counts. Nothing is cleared
 * between tests, so a new list needs a name its owner has not used yet. The exact listings in the
 * first test also rely on it running before the others add lists for the same people.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import {
  addGenesListEntries,
  addGenesListEntry,
  createGenesList,
  deleteGenesList,
  deleteGenesListEntry,
  getGenesListHgncIds,
  getGenesListSymbols,
  getGenesListWithEntries,
  listMyGenesLists,
  listSubscribedGenesLists,
  searchGenesLists,
  subscribeToGenesList,
  unsubscribeFromGenesList,
  updateGenesList,
} from '#shared/api/genes-lists';
import type { ListDetails } from '#shared/api/list-fields';
import { searchVariant } from '#shared/api/variants';
import type { Person } from '../account/people.fixture.ts';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

const [anna, bert, stranger] = [people.user('anna'), people.user('bert'), people.user('stranger')];
const lab = people.organization('lab', anna, bert);
const [GJB2, TP53] = [
  { symbol: 'GJB2', hgncId: 4284 },
  { symbol: 'TP53', hgncId: 11998 },
];

const details = (name: string, more: Partial<ListDetails> = {}) => ({ name, version: '1.0.0', ...more });

/**
 * Returns only the id, so the result can be passed on as `params`. Asking for no more than `call`
 * lets the backend itself be the maker, which then acts as the local user.
 */
async function listOf(maker: Pick<Person, 'call'>, body: ReturnType<typeof details>, genes = [GJB2]) {
  const { id } = await maker.call(createGenesList, { body });
  await maker.call(addGenesListEntries, { params: { id }, body: genes });
  return { id };
}

test('a list is read by its owners and, when public, by all; only its owners change it', async () => {
  const lists = [
    await listOf(anna, details('own')),
    await listOf(anna, details('shared', { ownerOrganizationId: lab })),
    await listOf(anna, details('public', { publiclyAvailable: true })),
    await listOf(backend, details('local', { publiclyAvailable: true })),
  ];
  // Each row holds the statuses for reading and then for adding an entry, in the order of `lists`.
  // Someone who may read a list but not change it gets 404, not 403, as bert does for the public
  // one. The local list is closed to everyone but the backend, although it is marked public.
  const cases = [
    [anna, [200, 200, 200, 404], [200, 200, 200, 404]],
    [bert, [404, 200, 200, 404], [404, 200, 404, 404]],
    [stranger, [404, 404, 200, 404], [404, 404, 404, 404]],
    [people.nobody, [401, 401, 200, 401], [401, 401, 401, 401]],
    [backend, [404, 404, 200, 200], [404, 404, 404, 200]],
  ] as const;
  for (const [asker, reading, changing] of cases) {
    const { content } = await asker.call(searchGenesLists);
    for (const [at, params] of lists.entries()) {
      assert.equal((await asker.attempt(getGenesListWithEntries, { params })).status, reading[at]);
      assert.equal((await asker.attempt(addGenesListEntry, { params, body: TP53 })).status, changing[at]);
      // The search must agree with direct reading: a list is found exactly when its own page
      // answers 200.
      assert.equal(content.map(({ id }) => id).includes(params.id), reading[at] === 200);
    }
  }

  const mine = async (query: object) =>
    (await anna.call(listMyGenesLists, { query })).content.map(({ namespace, name }) => `${namespace}/${name}`);
  // The newest list comes first. Without an owner in the query the organisation's lists count too,
  // so anna has public, shared and own; pages start at 0, and page 1 of size 2 holds just the
  // third.
  assert.deepEqual(await mine({ ownerUserId: anna.id }), ['anna/public', 'anna/own']);
  assert.deepEqual(await mine({ ownerOrganizationId: lab }), [`@org-${lab}/shared`]);
  assert.deepEqual(await mine({ size: 2, page: 1 }), ['anna/own']);
  const intruding = await stranger.attempt(createGenesList, { body: details('x', { ownerOrganizationId: lab }) });
  assert.equal(intruding.status, 403);
});

test('any text names a list, a name stands once with an owner, and an update replaces the details', async () => {
  // The request names anna as owner but comes from bert, and the list becomes bert's. The name is
  // lowercased and the space, slash and space each turn into an underscore, giving
  // `early_onset___id`, while the title keeps the text as typed. A slash could not stay in the
  // name, since identifiers are split at it.
  const body = details('Early Onset / ID', { comment: 'Draft', ownerUserId: anna.id });
  const { id, createdDate, ...made } = await bert.call(createGenesList, { body });
  const fixed = {
    version: '1.0.0',
    publiclyAvailable: false,
    namespace: 'bert',
    ownerUserId: bert.id,
    entriesCount: 0,
  };
  assert.deepEqual(made, { ...fixed, name: 'early_onset___id', title: 'Early Onset / ID', comment: 'Draft' });
  assert.equal((await bert.attempt(createGenesList, { body })).status, 409);

  // The comment 'Draft' is gone afterwards because the new details leave it out; the id and
  // creation date stay. 'Epilepsy' keeps its capital and gets no title.
  const renamed = await bert.call(updateGenesList, { params: { id }, body: details('Epilepsy') });
  assert.deepEqual(renamed, { ...fixed, id, createdDate, name: 'Epilepsy' });
  const params = await listOf(bert, details('other'));
  assert.equal((await bert.attempt(updateGenesList, { params, body: details('Epilepsy') })).status, 409);
});

test('entries are stored all or none, a gene may stand twice, and an entry belongs to its list', async () => {
  const [params, other] = [await listOf(anna, details('entries')), await listOf(anna, details('beside'))];
  // The first gene is valid and only the blank symbol is refused. That TP53 was not stored either
  // shows in the read below, which finds no 11998.
  assert.equal((await anna.attempt(addGenesListEntries, { params, body: [TP53, { symbol: ' ' }] })).status, 400);
  // `listOf` has already stored GJB2, so this makes it stand twice. The number 0 counts as no
  // number and is read back as undefined.
  await anna.call(addGenesListEntries, { params, body: [GJB2, { symbol: 'NEW1', hgncId: 0 }] });
  const { entries } = await anna.call(getGenesListWithEntries, { params });
  assert.deepEqual(
    entries.map(({ hgncId }) => hgncId),
    [4284, 4284, undefined],
  );

  const entryId = entries[0]?.id ?? '';
  // The entry exists and anna owns both lists, but an entry is looked up by its id together with
  // its list, so the wrong list gives 404.
  assert.equal((await anna.attempt(deleteGenesListEntry, { params: { ...other, entryId } })).status, 404);
  await anna.call(deleteGenesListEntry, { params: { ...params, entryId } });
  // One GJB2 was deleted and the other still supplies the symbol. A list can be named by owner and
  // name or by its id, and NEW1 adds nothing to the numbers because it has none.
  assert.deepEqual(await anna.call(getGenesListSymbols, { query: { identifier: 'anna/entries' } }), ['GJB2', 'NEW1']);
  assert.deepEqual(await anna.call(getGenesListHgncIds, { query: { identifier: params.id } }), [4284]);
});

test('monitored lists are kept for each person, and a variant says which of them hold its gene', async () => {
  // The entry has TP53's number under another symbol, so the search below can match it by number
  // only.
  const renamed = await listOf(anna, details('renamed', { publiclyAvailable: true }), [{ ...TP53, symbol: 'P53' }]);
  const [deafness, hidden] = [await listOf(bert, details('deafness')), await listOf(anna, details('hidden'), [TP53])];
  // The repeated subscription must neither fail nor show the list twice. Anna monitors nothing
  // although she made one of these lists, as owning a list does not subscribe to it.
  for (const params of [renamed, deafness, deafness]) await bert.call(subscribeToGenesList, { params });
  assert.equal((await bert.attempt(subscribeToGenesList, { params: hidden })).status, 404);
  const monitored = async (who: Person) => (await who.call(listSubscribedGenesLists)).map(({ name }) => name);
  assert.deepEqual([await monitored(bert), await monitored(anna)], [['deafness', 'renamed'], []]);

  const genesListsToCheck = [renamed, deafness, hidden].map(({ id }) => Number(id));
  // The hidden list does hold TP53, but bert may not read it, so it is left out of both `present`
  // and `absent` and its existence is not given away.
  const record = await bert.call(searchVariant, { query: { q: '17-7675088-C-T', genesListsToCheck } });
  assert.deepEqual(record.model?.genesListsGenePresence, {
    present: [{ id: Number(renamed.id), identifier: 'anna/renamed' }],
    absent: [{ id: Number(deafness.id), identifier: 'bert/deafness' }],
  });

  await bert.call(unsubscribeFromGenesList, { params: deafness });
  // Bert unsubscribes from one list himself; the other leaves his monitored lists because its
  // owner deletes it.
  await anna.call(deleteGenesList, { params: renamed });
  assert.deepEqual(await monitored(bert), []);
});

test("the local user's list stays on the desktop when it is edited under a connected account", async () => {
  const params = await listOf(backend, details('before'));
  people.connectDesktop(bert);
  // The update asks for bert as owner, yet a personal list keeps the owner it had. The namespace
  // therefore stays `local`, and bert's own account cannot read the list.
  await backend.call(updateGenesList, { params, body: details('after', { ownerUserId: bert.id }) });
  // The lower-case name 'after' is found by 'AFT', so the pattern ignores case.
  const { content } = await backend.call(listMyGenesLists, { query: { ownerUserId: bert.id, namePattern: 'AFT' } });
  assert.equal(content[0]?.namespace, 'local');
  assert.equal((await bert.attempt(getGenesListWithEntries, { params })).status, 404);
});
