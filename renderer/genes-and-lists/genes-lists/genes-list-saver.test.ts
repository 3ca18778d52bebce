/*
 * Checks that `GenesListSaver` arrives at the wanted genes although requests break off before or
 * after they were stored. An in-memory service takes the place of the client, logs request names
 * and lets chosen requests fail. The tests save again with the same saver and then compare what
 * the service holds.
 */
import { expect, it } from 'vitest';
import type { GenesListEntry, GenesListEntryRequest, GenesListWithEntries } from '#shared/api/genes-lists';
import type { ListDetails } from '#shared/api/list-fields';
import { GenesListSaver, type WantedGene } from './genes-list-saver';

const DETAILS = { name: 'deafness', version: '1.0.0', publiclyAvailable: false, ownerUserId: 1 };
const gene = (hgncId: number) => ({ symbol: `G${hgncId}`, hgncId });
/**
 * The upper bound is left out: `numbers(1, 4)` gives 1, 2 and 3.
 */
const numbers = (from: number, to: number) => Array.from({ length: to - from }, (_, at) => from + at);

/** A service with room for one list. `breaks` says of each request, counted from 1, whether and when it breaks off. */
function serviceThat(breaks: (count: number) => 'before' | 'after' | undefined) {
  const sent: string[] = [];
  let list: GenesListWithEntries | undefined;
  let entryCount = 0;

  async function answer<Value>(name: string, work: () => Value): Promise<Value> {
    // `push` returns the new length, which is the number of this request.
    const fate = breaks(sent.push(name));
    // With 'before' the work is skipped, with 'after' it is done but its answer withheld. Both end
    // in the same error with status 0, so the saver cannot tell them apart. The clone keeps later
    // changes in the service from showing up in an earlier answer.
    const value = fate === 'before' ? undefined : { answer: structuredClone(work()) };
    if (fate || !value) throw Object.assign(new Error('No answer.'), { status: 0 });
    return value.answer;
  }
  const stored = () => list ?? expect.unreachable('There is no list.');
  function create(details: ListDetails): GenesListWithEntries {
    // A second creation fails with another message than 'No answer.', so `pressUntilSaved` would
    // not go on after it.
    if (list) throw Object.assign(new Error('The name is taken.'), { status: 409 });
    return (list = { ...details, id: '7', namespace: 'ana', createdDate: '', entriesCount: 0, entries: [] });
  }
  function add(genes: readonly GenesListEntryRequest[]): GenesListEntry[] {
    const entries = genes.map((one) => ({ ...one, id: `e${entryCount++}`, createdDate: '' }));
    stored().entriesCount = stored().entries.push(...entries);
    return entries;
  }
  function remove(id: string): void {
    // This failure carries no status 404, so the saver passes it on: deleting an entry that is
    // gone fails the test.
    expect(stored().entries.map((entry) => entry.id)).toContain(id);
    stored().entries = stored().entries.filter((entry) => entry.id !== id);
  }

  // The type is taken from the constructor because the saver's module does not export `Client`.
  const client: ConstructorParameters<typeof GenesListSaver>[0] = {
    createGenesList: (details) => answer('create', () => create(details)),
    updateGenesList: (_, details) => answer('update', () => Object.assign(stored(), details)),
    listMyGenesLists: () => answer('mine', () => ({ content: list ? [list] : [] })),
    getGenesListWithEntries: () => answer('read', stored),
    addEntries: (_, genes) => answer('add', () => add(genes)),
    deleteEntry: (_, id) => answer('delete', () => remove(id)),
  };
  // Sorted by number, so the order of adding does not matter; the default sort would put 10 before
  // 9.
  const genes = () =>
    stored()
      .entries.map(({ hgncId = 0 }) => hgncId)
      .sort((a, b) => a - b);
  return { client, sent, create, add, stored, genes };
}

async function save(saver: GenesListSaver, genes: WantedGene[]): Promise<void> {
  await saver.saveDetails(DETAILS);
  await saver.saveGenes(genes);
}

/**
 * A save that succeeds yields undefined and ends the loop. The limit of 100 turns a save that
 * makes no progress into a failed test.
 */
async function pressUntilSaved(saver: GenesListSaver, genes: WantedGene[]): Promise<void> {
  for (let presses = 0; presses < 100; presses++) {
    const failure = await save(saver, genes).catch((error: Error) => error);
    if (!failure) return;
    expect(failure.message).toBe('No answer.');
  }
  expect.unreachable('The save never finishes.');
}

it.each([
  ['before', 0],
  ['before', 2],
  ['after', 0],
  ['after', 1],
  ['after', 2],
] as const)('leaves exactly the draft when every third request breaks off %s storing (%i)', async (fate, turn) => {
  const service = serviceThat((count) => (count % 3 === turn ? fate : undefined));
  service.create(DETAILS);
  const entries = service.add(numbers(1, 301).map(gene));
  // The saver needs the list as it was loaded, while the service goes on changing its own.
  const saver = new GenesListSaver(service.client, structuredClone(service.stored()));

  // Of the genes 1 to 300, the draft keeps the entries of 46 to 300. It adds 301 to 340, and 41 to
  // 45 anew without their ids, so 45 entries are to be added and 45 deleted, which leaves 41 to
  // 340.
  await pressUntilSaved(saver, [...[...numbers(301, 341), ...numbers(41, 46)].map(gene), ...entries.slice(45)]);
  expect(service.genes()).toEqual(numbers(41, 341));
});

// After a creation without an answer, 'mine' looks for the list: if found it is updated, if not it
// is created again. When adding breaks off, 'read' shows whether the genes arrived, and a second
// 'add' follows only if they did not.
it.each([
  [1, 'before', 'create mine create add'],
  [1, 'after', 'create mine update add'],
  [2, 'before', 'create add read add'],
  [2, 'after', 'create add read'],
] as const)('makes one new list when request %i breaks off %s storing', async (broken, fate, requests) => {
  const service = serviceThat((count) => (count === broken ? fate : undefined));
  await pressUntilSaved(new GenesListSaver(service.client), [gene(1), gene(2)]);
  expect([service.genes(), service.sent.join(' ')]).toEqual([[1, 2], requests]);
});

it('takes back a gene that was dropped from the draft after a failed save, and leaves what a colleague added', async () => {
  const service = serviceThat((count) => (count === 2 ? 'after' : undefined));
  const saver = new GenesListSaver(service.client);
  await expect(save(saver, [gene(1), gene(2)])).rejects.toThrow('No answer.');
  // Put in directly, so it does not count as a request. The second save then reads 1, 2 and 9: it
  // keeps 2, adds 3, deletes 1 as sent from here, and leaves 9.
  service.add([gene(9)]);
  await save(saver, [gene(2), gene(3)]);
  expect(service.genes()).toEqual([2, 3, 9]);
});
