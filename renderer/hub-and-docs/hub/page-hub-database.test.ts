/*
 * Drives the database page through its rendered elements, with each request answered by hand: the
 * choice of version, the rows and their paging, and the tab named in the address. The order of the
 * answers is part of what is tested: without a version the page asks for the list of versions
 * before the record, with one it asks for the record at once.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { answer, first, press, rendered, textOf, type } from '../../screen.fixture';
import { PageHubDatabaseComponent } from './page-hub-database';

const FIND = '/api-x/v1/hub/find';
const VIEW = '/api-x/v1/hub/view';
const VERSIONS = ['3', '2', '1'];

const recordOf = (version: string, status = 'ACTIVE') => ({
  description: { owner: '@lab', name: 'scores', version, title: 'Scores', columns: [] },
  publiclyAvailable: true,
  status,
  versions: VERSIONS,
});

/**
 * The wildcard route accepts whatever address a test navigates to. Owner, name and version are
 * given to `mount` directly, so leaving out the version stands for an address without one.
 */
function open(version?: string) {
  const providers = [provideRouter([{ path: '**', component: PageHubDatabaseComponent }])];
  return mount(PageHubDatabaseComponent, { owner: '@lab', name: 'scores', version }, providers);
}

/**
 * Blank cells are dropped, but a '0' is kept, since it is a text that is not empty.
 */
const cells = () => textOf('app-hub-rows-browser tbody td').filter(Boolean);

it('shows the newest version, and leads to it from an older one', async () => {
  // The page logs a failed load, and the last step here provokes one.
  vi.spyOn(console, 'error').mockReturnValue();
  const { update } = open();
  await answer('GET', '/api-x/v1/hub/versions', VERSIONS);
  await answer('GET', FIND, recordOf('3'));
  expect(textOf('header p')[0]).toBe('version: 3 (latest)');
  expect(textOf('#hub-version option')).toEqual(['3 (latest)', '2', '1']);
  expect(textOf('a.btn')).toEqual(['Edit Database']);
  // With the version given, no list of versions is requested. The DELETED status also takes away
  // the Browse tab, as the tabs below show.
  update({ version: '2' });
  await answer('GET', FIND, recordOf('2', 'DELETED'));
  expect(textOf('header p')[0]).toBe('version: 2 (check also version: 3)');
  expect(textOf('app-notice')).toEqual(['Warning: This database is DELETED.']);
  expect(textOf('[role=tab]')).toEqual(['Description', 'Columns', 'Usage examples']);
  // An empty list has no newest version, so the page must fail by itself, without asking for a
  // record.
  update({ version: undefined, name: 'nothing' });
  await answer('GET', '/api-x/v1/hub/versions', []);
  expect(textOf('app-error-page h1 span')).toEqual(['404', 'Error']);
});

it('never shows rows under another region or version than theirs', async () => {
  const { update } = open('2');
  await answer('GET', FIND, recordOf('2'));
  press('Show head');
  const head = { owner: '@lab', name: 'scores', version: '2' };
  // `answer` returns the body that was sent: without a filter, only the three parts of the id.
  // `_seq` comes last in the row but first on the screen.
  expect(await answer('POST', VIEW, [{ score: 7, _seq: '1' }])).toEqual(head);
  expect(cells()).toEqual(['1', '7']);

  for (const [field, text] of [
    ['Sequence', '1'],
    ['Start', '0'],
    ['End', '9'],
  ] as const)
    type(field, text);
  await rendered();
  press('Filter');
  // The typed '0' must be sent as the number 0, not dropped as if the field were blank. The
  // refusal must also clear the cells of the earlier answer.
  expect(await answer('POST', VIEW, { detail: 'Too many rows.' }, 400)).toEqual({
    ...head,
    seq: '1',
    start: 0,
    end: 9,
  });
  expect([cells(), textOf('app-load-state p')]).toEqual([[], ['The rows could not be loaded.', 'Too many rows.']]);

  press('Filter');
  await rendered();
  // Left unanswered on purpose while the version changes. It has to be cancelled, or rows of
  // version 2 could appear under version 1.
  const late = expectRequest('POST', VIEW);
  update({ version: '1' });
  await answer('GET', FIND, recordOf('1'));
  expect([late.cancelled, cells(), Reflect.get(first('app-hub-rows-browser input'), 'value')]).toEqual([true, [], '']);
});

it('shows a long answer in pages, and each new answer from its start', async () => {
  open('2');
  await answer('GET', FIND, recordOf('2'));
  // Each score equals its row's index, so the first and last cells tell which page is shown. At
  // 200 rows a page, 450 rows make 0 to 199, 200 to 399 and 400 to 449.
  const rows = Array.from({ length: 450 }, (_, score) => ({ score }));
  press('Show head');
  await answer('POST', VIEW, rows);
  const ends = () => [cells()[0], cells().at(-1)];
  expect(ends()).toEqual(['0', '199']);
  press('3');
  await rendered();
  expect(ends()).toEqual(['400', '449']);
  // Asked from page 3, and answered with equal rows: the view must still go back to page 1.
  press('Show head');
  await answer('POST', VIEW, rows);
  expect(ends()).toEqual(['0', '199']);
});

it('opens the tab that the address names each time that a link does so', async () => {
  open('2');
  await answer('GET', FIND, recordOf('2'));
  const router = TestBed.inject(Router);
  const chosen = () => textOf('[role=tab][aria-selected=true]');
  const follow = async () => {
    await router.navigateByUrl('/hub/@lab/scores/2#columns');
    await rendered();
    return chosen();
  };
  expect(await follow()).toEqual(['Columns']);
  press('Usage examples');
  expect(chosen()).toEqual(['Usage examples']);
  // The address already ends in '#columns', so the router skips this navigation, and the tab must
  // open nonetheless.
  expect(await follow()).toEqual(['Columns']);
});
