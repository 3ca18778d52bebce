/*
 * Drives the page of one list and the overview of lists through what they render, with requests
 * answered by hand. `openList` sets up the module, signs a user in, opens the address and answers
 * the first request; the tests then press buttons and answer what follows. The order of answers is
 * part of what is tested, since several cases turn on an answer that fails or comes late.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { expect, test, vi } from 'vitest';
import type { SignedInUser } from '#shared/signed-in-user';
import { expectRequest, provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { ToastService } from '../../frame/dialogs/toast-service';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { all, answer, answeredRequest, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { PageVariantsListComponent } from './page-variants-list';
import { VariantsListsOverviewComponent } from './variants-lists-overview';

const LISTS = '/api-x/v1/variants-lists';
const NAMED = `${LISTS}-by-namespace-name-with-details`;
const ANNA = { id: 7, login: 'anna', organizationsTyped: [{ id: 3, name: 'lab' }] };
/**
 * It has no `pmids`, so the edit dialog starts with an empty text for them and sends an empty
 * array as what it has seen.
 */
const ENTRY = { id: 5, cpraHg38: { chr: '1', pos: 10, ref: 'A', alt: 'C' }, status: 'open', comment: 'Old' };

const listNamed = (name: string, id: number) => ({
  id,
  name,
  version: '1.0.0',
  ownerUser: ANNA,
  mayEdit: true,
  detailedEntries: [ENTRY],
});

function configure() {
  const routes = [{ path: 'variants-list/:namespace/:name', component: PageVariantsListComponent }];
  const toasts = { provide: ToastService, useValue: { open: vi.fn() } };
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideRouter(routes, withComponentInputBinding()), toasts],
  });
}

/**
 * The address always ends in "a", and `namespace` has to match the owner in `list`. Otherwise the
 * page would move on to the list's own address.
 */
async function openList(list: object = listNamed('a', 1), user: SignedInUser = ANNA, namespace = 'anna') {
  configure();
  // The user is set before the page is created, so it is signed in from its first rendering.
  TestBed.inject(AppSignalStateService).setUser(user);
  await RouterTestingHarness.create(`/variants-list/${namespace}/a`);
  await answer('GET', NAMED, list);
}

test("a late answer for one list never stands under another's address", async () => {
  await openList();
  press('Delete Variant');
  press('Confirm');
  await answer('DELETE', `${LISTS}/1/entries/5`, {});
  // After the deletion the page reads the list again by its id. This answer is held back while the
  // address changes.
  const late = expectRequest('GET', `${LISTS}-with-details/1`);

  await TestBed.inject(Router).navigateByUrl('/variants-list/anna/b');
  await rendered();
  // List a is no longer kept once the address names b, even though nothing has arrived for b yet.
  expect(all('app-variants-list')).toEqual([]);
  await answer('GET', NAMED, listNamed('b', 2));
  // The request for b has replaced the one by id, so this answer belongs to an older load and must
  // change nothing.
  late.flush(listNamed('a', 1));
  await rendered();
  expect(textOf('h1, h2')).toEqual(['anna / b', 'anna / b']);
});

test('a failed edit keeps its dialog and its text, and the status is sent back as it was', async () => {
  await openList();
  press('Edit Variant');
  await rendered();
  type('Comment', 'New');
  // "abc" is no PMID and drops out on the way, which leaves [123] in the request below.
  type('PMIDs (comma-separated)', '123, abc');
  press('Save Variant');
  await answer('PUT', `${LISTS}/1/entries`, { message: 'The disk is full.' }, 500);
  expect(textOf('[role=dialog] app-inline-error')).toEqual(['Failed to update variant: The disk is full.']);

  // Nothing is typed again: the second request can carry "New" only if the dialog kept its text
  // after the failure.
  press('Save Variant');
  expect(await answer('PUT', `${LISTS}/1/entries`, {})).toEqual({
    id: 5,
    pmids: [123],
    comment: 'New',
    status: 'open',
    seen: { pmids: [], comment: 'Old', status: 'open' },
  });
  expect(all('[role=dialog]')).toEqual([]);
  expect(textOf('app-notice span')).toEqual(['Variant updated successfully']);
});

test('a clash leaves the form open, and the next save replaces what it has told', async () => {
  await openList();
  press('Edit List Name');
  await rendered();
  type('Title', 'Mine');
  press('Save');
  // `now` carries the value that is stored at present, which the next save has to name as seen.
  const refusal = { detail: 'Title (now "Theirs")', now: { title: 'Theirs' } };
  expect(await answer('PUT', `${LISTS}/1`, refusal, 409)).toMatchObject({ title: 'Mine', seen: { name: 'a' } });
  // The page reads the list again after the clash, while the form stays open with "Mine" in it.
  await answer('GET', `${LISTS}-with-details/1`, { ...listNamed('a', 1), title: 'Theirs' });
  expect(textOf('app-notice span')).toEqual(['Failed to update list name: Title (now "Theirs")']);
  press('Save');
  // `seen` now holds the title that the refusal told of, no longer the one with which the form was
  // opened.
  expect(await answer('PUT', `${LISTS}/1`, {})).toMatchObject({ title: 'Mine', seen: { title: 'Theirs' } });
});

test('somebody who has left an organisation cannot take its list along', async () => {
  await openList({ ...listNamed('a', 1), ownerOrganization: { id: 4, name: 'former' } }, ANNA, '@former');
  press('Edit List Name');
  await rendered();
  type('Name', 'mine');
  press('Save');
  await rendered();
  // The save fails before a request is made. Sent without an organisation, the list would have
  // become Anna's own.
  expect(takeRequests()).toEqual([]);
  expect(textOf('app-notice span')).toEqual(['Failed to update list name: You are not a member of @former.']);
  expect(textOf('h2')).toEqual(['@former / a']);
});

test('a reader gets no button that changes the list', async () => {
  await openList({ ...listNamed('a', 1), mayEdit: false }, { id: 8, login: 'bert' });
  expect(textOf('button')).toEqual(['Export']);
});

test('a failed parse keeps the first step, and a failed annotation leaves nothing to save', async () => {
  await openList();
  press('Add Variant');
  type('Variant identifier 1', 'rs10');
  press('Next: Validate & Preview');
  await answer('GET', '/api-x/v1/convert', { message: 'Too busy.' }, 503);
  expect(textOf('[role=dialog] app-inline-error')).toEqual(['The variants could not be read. Too busy.']);

  // The identifier is not typed again, so this works only if the first step kept it.
  press('Next: Validate & Preview');
  await answer('GET', '/api-x/v1/convert', [{ variants: [ENTRY.cpraHg38] }]);
  await answer('POST', '/api-public/v1/effect', {}, 500);
  // Parsing went well, but the failed annotation turns the resolved row into a failed one. With no
  // resolved row left, the button below is disabled.
  expect(textOf('[role=dialog] tbody tr')).toEqual(['Parse Error: Failed to fetch annotations | Input: "rs10"']);
  expect(buttons('Confirm & Save')[0]?.disabled).toBe(true);
});

test('the overview waits for the sign-in check, and loads again for another namespace', async () => {
  configure();
  const { componentRef } = TestBed.createComponent(VariantsListsOverviewComponent);
  const answerWith = async (name: string, id: number) =>
    (
      await answeredRequest('GET', `${LISTS}-by-namespace-name-version`, { variantsLists: [listNamed(name, id)] })
    ).params.get('namespace');
  // No user and no namespace are set yet, so the overview can only wait.
  await rendered();
  expect(textOf('app-screen-state')).toEqual(['Loading variants lists...']);

  componentRef.setInput('user', ANNA);
  // Without a namespace the overview asks once for each namespace of the user: first the login,
  // then the organisation.
  expect([await answerWith('own', 1), await answerWith('shared', 2)]).toEqual(['anna', '@lab']);
  expect(textOf('td:first-child')).toEqual(['own', 'shared']);

  // A namespace from the address takes the place of the user's own, so both earlier lists
  // disappear.
  componentRef.setInput('namespace', 'bert');
  expect(await answerWith('public', 3)).toBe('bert');
  expect(textOf('td:first-child')).toEqual(['public']);
});

test('a long list comes in pages, and no page outlives its entries', async () => {
  // The ids run from 0 to 200. With 200 entries to a page, exactly one is left for the second.
  const entries = Array.from({ length: 201 }, (_, id) => ({ ...ENTRY, id, comment: `Note ${id}.` }));
  await openList({ ...listNamed('a', 1), detailedEntries: entries });
  const comments = () => textOf('[data-label=Comment] span:last-child');
  expect(comments()).toHaveLength(200);
  press('Next page');
  await rendered();
  expect(comments()).toEqual(['Note 200.']);
  press('Delete Variant');
  press('Confirm');
  await answer('DELETE', `${LISTS}/1/entries/200`, {});
  // Three entries fit on the first page. Had the second stayed selected, the table would be empty.
  await answer('GET', `${LISTS}-with-details/1`, { ...listNamed('a', 1), detailedEntries: entries.slice(0, 3) });
  expect(comments()).toHaveLength(3);
});
