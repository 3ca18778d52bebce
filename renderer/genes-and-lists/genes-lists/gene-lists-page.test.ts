/*
 * Drives the whole gene lists page through its DOM, with HTTP requests answered by hand. Each test
 * starts with three stored lists already found, and `open` then chooses one and answers its load.
 * Timers are fake, because the gene form waits before it asks, so tests move the clock themselves.
 * Checks on `takeRequests` show which requests went out, and also that none did.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { all, answer, buttons, first, hitKey, press, rendered, textOf, type } from '../../screen.fixture';
import { GeneListsPageMockup } from './gene-lists-page';

const LISTS = '/api-x/v1/genes-lists';
const GENES = '/api-public/v1/genes';
/**
 * 51 genes, one more than the page size of 50, so a second page exists. The numbers run from 100
 * to 150, which makes 101 the gene G1.
 */
const entries = Array.from({ length: 51 }, (_, at) => ({ id: `e${at}`, symbol: `G${at}`, hgncId: 100 + at }));
const list = (id: string, namespace: string) => ({
  id,
  namespace,
  name: `list${id}`,
  title: `List ${id}`,
  version: '2.0.0',
  comment: 'Old',
  publiclyAvailable: false,
  entries,
});
/**
 * The third list belongs to an organisation that the user is not a member of.
 */
const STORED = [list('1', 'ana'), list('2', 'ana'), list('3', '@former')];

beforeEach(async () => {
  vi.useFakeTimers();
  mount(GeneListsPageMockup);
  await answer('GET', `${LISTS}/search`, { content: STORED });
});
afterEach(() => vi.useRealTimers());

async function choose(index: number): Promise<void> {
  all('aside nav button')[index]?.click();
  await rendered();
}

async function open(index: number): Promise<void> {
  await choose(index);
  // The ids count from 1 and the buttons from 0, so button 0 loads list 1.
  await answer('GET', `${LISTS}/${index + 1}/with-entries`, STORED[index] ?? null);
}

async function typeGene(text: string): Promise<void> {
  Object.assign(first('[role=combobox]'), { value: text }).dispatchEvent(new Event('input'));
  await rendered();
  // As long as the typing pause of the form, so that its request is out when this returns.
  await vi.advanceTimersByTimeAsync(300);
}

it('offers no edit of one list under the name of another, and saves with the loaded title', async () => {
  await open(0);
  await choose(1);
  // List 2 is chosen but not loaded yet, so the first list, still known, must not be offered for
  // editing under its name.
  expect(buttons('Edit List')).toEqual([]);
  await answer('GET', `${LISTS}/2/with-entries`, STORED[1] ?? null);
  press('Edit List');
  await rendered();
  type('Comment', '');
  press('Save List');
  const body = { name: 'list2', title: 'List 2', version: '2.0.0', publiclyAvailable: false, ownerUserId: 1 };
  // The emptied comment is missing from the body, while `seen` carries the values as they were
  // loaded, 'Old' among them.
  expect(await answer('PUT', `${LISTS}/2`, {})).toEqual({ ...body, seen: { ...body, comment: 'Old' } });
  expect(takeRequests().map(({ request }) => request.method)).toEqual(['GET', 'GET']);
});

it("does not take over the list of an organisation that is not the user's", async () => {
  await open(2);
  press('Edit List');
  press('Save List');
  await rendered();
  expect(textOf('app-inline-error')).toEqual([expect.stringContaining('not a member of the organisation @former')]);
  // The save is refused before anything is sent.
  expect(takeRequests()).toEqual([]);
});

it('pages through the genes, and starts a search on the first page', async () => {
  await open(0);
  press('Next');
  expect(textOf('app-pager p')).toEqual(['Showing 51 to 51 of 51 results']);
  type('Search genes in list', 'g4');
  press('Search');
  // "g4" matches G4 and G40 to G49, which makes 11.
  expect(textOf('app-pager p')).toEqual(['Showing 1 to 11 of 11 results']);
});

it('adds only the gene that the field names now, and none twice', async () => {
  await open(0);
  press('Edit List');
  await typeGene('hgnc:1100');
  const [overtaken] = takeRequests('/1100');
  await typeGene('NOPE');
  // The answer for 1100 comes after the field has changed to NOPE. It must not enable the button.
  overtaken?.flush({ symbol: 'BRCA1', hgncId: 1100 });
  await answer('GET', `${GENES}/autocomplete`, []);
  expect(buttons('Add')[0]?.disabled).toBe(true);

  hitKey('[role=combobox]', 'Enter');
  await rendered();
  await vi.advanceTimersByTimeAsync(1);
  // The field `genes` marks the 404 as an ambiguous alias, so the text of `detail` is added to the
  // message.
  await answer('GET', `${GENES}/by-symbol/NOPE`, { detail: 'Enter A or B.', genes: ['A', 'B'] }, 404);
  expect(textOf('app-add-gene-form [role=status]')).toEqual(['Gene "NOPE" not found. Enter A or B.']);
  press('Save List');
  await rendered();
  expect(textOf('app-add-gene-form [role=alert]')).toEqual([expect.stringContaining('"NOPE" is not in the list yet.')]);
  expect(takeRequests()).toEqual([]);

  await typeGene('101');
  // The number 101 is in the list as G1. The other symbol shows that the duplicate is found by
  // number.
  await answer('GET', `${GENES}/101`, { symbol: 'RENAMED', hgncId: 101 });
  press('Add');
  expect(textOf('app-inline-error')).toEqual(['Gene RENAMED (HGNC:101) is already in the list.']);
  expect(textOf('h2')).toContain('Genes (51)');
});

it('reads nothing between failed saves, and the list again once the editor is left', async () => {
  await open(0);
  press('Edit List');
  press('Save List');
  await rendered();
  const [update] = takeRequests();
  update?.flush({}, { status: 503, statusText: 'Unavailable' });
  await vi.advanceTimersByTimeAsync(1);
  await rendered();
  // A failed save leaves the editor open and triggers no reads. They follow when it is left.
  expect([update?.request.method, takeRequests()]).toEqual(['PUT', []]);

  press('Cancel');
  await rendered();
  expect(takeRequests().map(({ request }) => request.method)).toEqual(['GET', 'GET']);
});
