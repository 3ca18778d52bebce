/*
 * Exercises the variants-list endpoints on a shared backend: finding lists by namespace, storing
 * and changing entries, and reporting on a variant's page which lists hold it. People and lists
 * are set up as in real use, through calls made by the persons concerned. Entries are read back
 * through the export, so the checks see what was stored and not just what a call answered.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { createGenesList } from '#shared/api/genes-lists';
import type { ListDetails } from '#shared/api/list-fields';
import { searchVariant } from '#shared/api/variants';
import {
  addVariantsListEntries,
  addVariantsListEntry,
  createVariantsList,
  deleteVariantsListEntry,
  exportVariantsList,
  getNamedVariantsList,
  listVariantsListsOfNamespace,
  subscribeToVariantsList,
  updateVariantsList,
  updateVariantsListEntry,
} from '#shared/api/variants-lists';
import type { Person } from '../account/people.fixture.ts';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

const [anna, bert, stranger] = [people.user('anna'), people.user('bert'), people.user('stranger')];
const lab = people.organization('lab', anna, bert);
const TP53 = { cpraHg38: { chr: 'chr17', pos: 7675088, ref: 'C', alt: 'T' }, geneSymbol: 'TP53' };
/**
 * A deletion: AC becomes A, so the C at 20189547 is lost and the A before it serves as anchor.
 */
const GJB2 = { cpraHg38: { chr: 'chr13', pos: 20189546, ref: 'AC', alt: 'A' }, geneSymbol: 'GJB2' };

const details = (name: string, more: Partial<ListDetails> = {}) => ({ name, version: '0.0.1', ...more });

async function listOf(maker: Person, body: ReturnType<typeof details>, entries = [TP53]) {
  const { id } = await maker.call(createVariantsList, { body });
  await maker.call(addVariantsListEntries, { params: { id }, body: entries });
  return { id };
}

/**
 * Reads as anna, so it suits only lists that she may read.
 */
const entriesOf = async (params: { id: number }) =>
  (await anna.call(exportVariantsList, { params })).detailedEntries ?? [];

test("an organisation's list is found under its name, and stays its maker's when a colleague renames it", async () => {
  const params = await listOf(anna, details('first', { ownerOrganizationId: lab }));
  await listOf(anna, details('open', { ownerOrganizationId: lab, publiclyAvailable: true }));
  // Bert may edit because he belongs to the organisation, but `ownerUser` must still name anna
  // afterwards.
  await bert.call(updateVariantsList, { params, body: details('second', { ownerOrganizationId: lab }) });

  const query = { namespace: '@lab', name: 'second' };
  const list = await bert.call(getNamedVariantsList, { query });
  assert.deepEqual([list.ownerUser.login, list.ownerOrganization], ['anna', { id: lab, name: 'lab' }]);
  assert.equal((await stranger.attempt(getNamedVariantsList, { query })).status, 404);

  const namesFor = async (who: Pick<Person, 'call'>, namespace: string) =>
    (await who.call(listVariantsListsOfNamespace, { query: { namespace } })).variantsLists?.map(({ name }) => name);
  // A member sees both lists under the organisation's name and a visitor just the public one.
  // Bert's own namespace stays empty, as his edit did not move the list there.
  assert.deepEqual(await namesFor(bert, '@lab'), ['open', 'second']);
  assert.deepEqual(await namesFor(people.nobody, '@lab'), ['open']);
  assert.deepEqual(await namesFor(bert, 'bert'), []);
});

test('entries are stored all or none, and once however often the request is repeated', async () => {
  const params = await listOf(anna, details('bulk'), []);
  // The position is marked as hg19 inside the hg38 field. That refuses the whole request,
  // including the valid TP53 before it.
  const ofHg19 = { cpraHg38: { ...GJB2.cpraHg38, genome: 'hg19' as const } };
  assert.equal((await anna.attempt(addVariantsListEntries, { params, body: [TP53, ofHg19] })).status, 400);
  assert.deepEqual(await entriesOf(params), []);

  const stored = await anna.call(addVariantsListEntries, { params, body: [TP53, GJB2] });
  // The repeated request answers with the entries already stored, ids included. The next call
  // sends TP53 with a comment, which makes it a different entry, so the list ends with three.
  assert.deepEqual(await anna.call(addVariantsListEntries, { params, body: [TP53, GJB2] }), stored);
  const commented = await anna.call(addVariantsListEntry, { params, body: { ...TP53, comment: 'Seen again' } });
  assert.deepEqual(await entriesOf(params), [...stored, commented]);
});

test('an entry is changed only through its own list, by its owners, and only in its remarks', async () => {
  const params = await listOf(anna, details('remarks', { publiclyAvailable: true }), []);
  const entry = await anna.call(addVariantsListEntry, { params, body: { ...TP53, status: 'open' } });
  const body = { id: entry.id, pmids: [123], comment: 'Hot spot' };
  const ofGenes = await stranger.call(createGenesList, { body: details('genes') });
  // The stranger tries three ways in: the right list, which is public but not theirs to change; a
  // list of their own that does not hold the entry; and a genes list. All give 404, for updating
  // and for deleting.
  for (const through of [params, await listOf(stranger, details('own')), { id: ofGenes.id }]) {
    assert.equal((await stranger.attempt(updateVariantsListEntry, { params: through, body })).status, 404);
    const named = { ...through, variantEntryId: entry.id };
    assert.equal((await stranger.attempt(deleteVariantsListEntry, { params: named })).status, 404);
  }

  await anna.call(updateVariantsListEntry, { params, body });
  // The variant, gene symbol and creation date stay, while the remarks are replaced as a whole:
  // the status 'open' is gone because the update leaves it out.
  assert.deepEqual(await entriesOf(params), [{ ...TP53, ...body, createdDate: entry.createdDate }]);
  await anna.call(deleteVariantsListEntry, { params: { ...params, variantEntryId: entry.id } });
  assert.deepEqual(await entriesOf(params), []);
});

test('a variant says which monitored lists hold it in any spelling, also when the search names none', async () => {
  // The same deletion as GJB2 without its anchor: dropping the shared A moves the position from
  // 20189546 to 20189547 and leaves C against nothing. The chromosome is also written without
  // 'chr'.
  const spelled = { ...GJB2, cpraHg38: { chr: '13', pos: 20189547, ref: 'C', alt: '' } };
  const [holding, lacking] = [
    await listOf(bert, details('holding'), [spelled]),
    await listOf(bert, details('lacking')),
  ];
  const hidden = await listOf(anna, details('hidden'), [GJB2]);
  await bert.call(subscribeToVariantsList, { params: holding });

  const presence = async (variantsListsToCheck?: number[]) =>
    (await bert.call(searchVariant, { query: { q: 'chr13-20189546-AC-A', variantsListsToCheck } })).model
      ?.variantsListsVariantPresence;
  const present = [{ ...holding, identifier: 'bert/holding' }];
  // With no lists named, the search checks the monitored ones, here just `holding`.
  assert.deepEqual(await presence(), { present, absent: [] });
  // Named lists are checked whether monitored or not. The hidden list holds the variant too, but
  // it is anna's private list, so bert finds it under neither heading.
  assert.deepEqual(await presence([holding.id, lacking.id, hidden.id]), {
    present,
    absent: [{ ...lacking, identifier: 'bert/lacking' }],
  });
});
