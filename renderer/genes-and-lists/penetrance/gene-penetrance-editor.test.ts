/*
 * Drives the penetrance editor through its rendered page and checks the requests it sends. Each
 * test starts from the same opener, which answers the first request with one stored record, so the
 * list is loaded and no form is open. From there the tests cover saving, validation, a change of
 * gene and a visitor who is not signed in.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answer, press, rendered, textOf, type } from '../../screen.fixture';
import { GenePenetranceEditor } from './gene-penetrance-editor';

const PATH = '/api-x/gene/4284/penetrance-evidence';
const STORED = { id: 'a', incompletePenetrance: true, level: 0.5, pmids: [1, 2], comment: 'Mild', accountId: 7 };

/**
 * Returns the component's reference, so that a test can set another gene on the running editor.
 */
async function openEditor() {
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const { componentRef } = TestBed.createComponent(GenePenetranceEditor);
  componentRef.setInput('hgncId', 4284);
  await answer('GET', PATH, [STORED]);
  return componentRef;
}

test('a failed save keeps the form and its text; a successful one closes it', async () => {
  await openEditor();
  press('Edit');
  type('Comment', 'Severe');
  press('Create');
  await answer('PUT', `${PATH}/a`, { message: 'The disk is full.' }, 500);
  expect(textOf('form app-inline-error')).toEqual(['The evidence was not saved. The disk is full.']);

  press('Create');
  const saved = { ...STORED, comment: 'Severe' };
  // The second try still sends the comment that the form was opened on as `seen`, not the text of
  // the failed try. The list is then requested again, which is why another GET must be answered
  // before the form is checked.
  expect(await answer('PUT', `${PATH}/a`, {})).toMatchObject({ ...saved, seen: { comment: STORED.comment } });
  await answer('GET', PATH, [saved]);
  expect(all('form')).toEqual([]);
  expect(textOf('li p')).toEqual(['Incomplete Penetrance: true, Level: 0.5, PMIDs: 1, 2', 'Comment: Severe']);
});

test('a new evidence starts empty even after "Edit", and takes only numbers as PMIDs', async () => {
  await openEditor();
  press('Edit');
  press('Add new gene penetrance evidence');
  type('PMIDs', '123, PMC9');
  press('Create');
  await rendered();
  // No request at all: the wrong piece holds back the submit, although 123 alone would pass.
  expect(takeRequests()).toEqual([]);
  expect(textOf('form')[0]).toContain('"PMC9" is not a PMID.');

  // Blank pieces between and after commas are dropped, not refused. The expected body has no
  // `level`, because an empty level is left out.
  type('PMIDs', '123, ,456,');
  press('Create');
  expect(await answer('POST', PATH, {})).toEqual({
    id: '',
    incompletePenetrance: false,
    pmids: [123, 456],
    comment: '',
    accountId: 0,
  });
});

test("neither one gene's records nor its open form stand under another", async () => {
  const editor = await openEditor();
  press('Edit');
  editor.setInput('hgncId', 11998);
  // Checked before the new gene's request is answered: the old record and form must go at once,
  // not only when new data comes. The failure that follows must not bring them back.
  expect(all('li, form')).toEqual([]);
  await answer('GET', '/api-x/gene/11998/penetrance-evidence', { message: 'The disk is full.' }, 500);
  expect(all('li')).toEqual([]);
  expect(textOf('app-load-state')[0]).toContain('could not be loaded');
});

test('a visitor is asked to sign in, and is offered no form that could not be saved', async () => {
  (await openEditor()).setInput('hgncId', 1100);
  await answer('GET', '/api-x/gene/1100/penetrance-evidence', {}, 401);
  expect([textOf('p'), all('button')]).toEqual([['Sign in to see and record your own evidence.'], []]);
});
