/*
 * Drives the publication list through a test API in which each request is answered by hand, so the
 * tests control when an answer arrives and whether it fails.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { expectRequest, provideTestApi } from '../../frame/api/api.fixture';
import { answer, answeredRequest, buttons, press, rendered, textOf } from '../../screen.fixture';
import { LitvarComponent } from './litvar';

const MORE = 'Load more (out of 5 publications)';
const BY_ID = '/api-x/pubmed/by-id';
const papers = (...ids: number[]) => ({ pubmeds: ids.map((id) => ({ id, title: `Paper ${id}` })) });
const titles = () => textOf('li > p:first-child').join();

async function openList() {
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const { componentRef } = TestBed.createComponent(LitvarComponent);
  for (const [name, value] of Object.entries({ chr: '7', pos: 100, ref: 'A', alt: 'G' }))
    componentRef.setInput(name, value);
  // The first answer has two papers but five ids, so two further pages remain: 3 and 4, then 5.
  await answer('POST', '/api-x/pubmed2', { ...papers(1, 2), pmids: [1, 2, 3, 4, 5], size: 2, maxPage: 3 });
  return componentRef;
}

it('loads each further page once, however often it is asked for or fails', async () => {
  await openList();
  press(MORE);
  // The second press comes while the first request is still open and must not ask for the page
  // again. After the failure below, a press has to ask for the same page once more.
  press(MORE);
  expect(await answer('POST', BY_ID, papers(3, 4))).toEqual([3, 4]);
  press(MORE);
  await answer('POST', BY_ID, {}, 500);
  press(MORE);
  expect(await answer('POST', BY_ID, papers(5))).toEqual([5]);
  expect([titles(), buttons(MORE)]).toEqual(['Paper 1,Paper 2,Paper 3,Paper 4,Paper 5', []]);
});

it("never shows one variant's publications under the name of another", async () => {
  const list = await openList();
  press(MORE);
  // Held back and answered only after the rs has changed, so papers 3 and 4 arrive for a variant
  // that is no longer shown and must not be added.
  const late = expectRequest('POST', BY_ID);
  list.setInput('rs', '77');
  await rendered();
  expect(titles()).toBe('');

  const { params } = await answeredRequest('GET', '/api-x/pubmed', papers(9));
  late.flush(papers(3, 4));
  await rendered();
  expect([params.get('rs'), titles()]).toEqual(['77', 'Paper 9']);
});
