/*
 * Tests the hub's two pages that list databases, the search and the one of an owner, through what
 * they request and what they show. Requests are answered by hand, so a test decides which are
 * still open when the next step comes. The order of the steps therefore matters: an answer can be
 * given only once its request has been made.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { mount } from '../../query/query.fixture';
import { answer, first, hitKey, press, rendered, textOf, type } from '../../screen.fixture';
import { PageHubBrowseComponent } from './page-hub-browse';
import { PageHubOwnerComponent } from './page-hub-owner';

const BROWSE = '/api-x/v1/hub/browse';
const found = (name: string, status = 'ACTIVE') => [
  { id: `a/${name}:1`, owner: 'a', name, version: '1', publiclyAvailable: true, status },
];

it('searches by the address, then by the form, and only the newest search counts', async () => {
  mount(PageHubBrowseComponent, { owner: 'a', status: 'DELETED' }, [provideRouter([])]);
  // The fields of the address are sent at once, before the form is touched.
  expect(await answer('POST', BROWSE, found('first', 'INVALID'))).toEqual({ owner: 'a', status: 'DELETED', tags: [] });
  expect(textOf('app-databases-list a :is(h3, .tag)')).toEqual(['first', 'INVALID']);

  type('Owner', '');
  Object.assign(first('input[aria-label=Tags]'), { value: 'of our own' }).dispatchEvent(new Event('input'));
  await rendered();
  // Enter turns the typed text into a tag; the spaces in it do not split it.
  hitKey('input[aria-label=Tags]', 'Enter');
  press('Search');
  await rendered();
  // Left unanswered on purpose, so that the next search has a request to cancel.
  const late = expectRequest('POST', BROWSE);
  // The emptied owner is left out, not sent as an empty string.
  expect(late.request.body).toEqual({ status: 'DELETED', tags: ['of our own'] });
  expect(TestBed.inject(Location).path()).toBe('/hub/_browse?status=DELETED&tags=of+our+own');
  type('Name', 'b');
  press('Search');
  await answer('POST', BROWSE, null, 500);
  // The failure also takes away the list that the first search had filled.
  expect([late.cancelled, textOf('app-load-state p')[0], textOf('app-databases-list')]).toEqual([
    true,
    'Could not load the databases.',
    [],
  ]);
});

it('tells databases that could not be loaded from none', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { update } = mount(PageHubOwnerComponent, { owner: 'ana' }, [provideRouter([])]);
  await answer('GET', '/api-x/v1/hub/owner/ana', null, 500);
  // The @ of an organization is encoded in the address, and its heading shows the name without it.
  await answer('GET', '/api-x/v1/hub/owner/%40lab', null, 500);
  expect(textOf('app-load-state p')[0]).toBe('Could not load the databases.');
  expect(textOf('section h3, section [role=alert]')).toEqual(['lab', 'Could not load the databases.']);

  // The owner stays the same, yet a change of user makes the page ask again.
  TestBed.inject(AppSignalStateService).setUser({ id: 1, login: 'ana', organizations: [] });
  await answer('GET', '/api-x/v1/hub/owner/ana', found('mine'));
  expect(textOf('app-page :is(h2, h3)')).toEqual(['mine', 'Your organization databases']);

  update({ owner: 'nobody' });
  // A 404 reads as an owner without databases, unlike the 500 above.
  await answer('GET', '/api-x/v1/hub/owner/nobody', null, 404);
  expect(textOf('app-databases-list')).toEqual(['No results found']);
});
