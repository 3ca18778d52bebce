/*
 * Mounts the history page against faked HTTP answers and checks what a user reads on it: visits
 * grouped by age, the filter, the daily counts, and the texts for loading, failure and emptiness.
 * The clock stands still at one noon, so that the label "Today" does not depend on when the tests
 * run. Each test opens the page first and then answers the visits and statistics requests by their
 * addresses.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { mount } from '../../query/query.fixture';
import { all, answer, answeredRequest, press, textOf, type } from '../../screen.fixture';
import { PageHistoryComponent } from './page-history';

const VISITS = '/api-x/visits';
const STATISTICS = '/api-x/v1/visits-statistics';
/**
 * Months count from 0, so this is 5 March 2026 at noon, local time.
 */
const NOON = new Date(2026, 2, 5, 12);
const date = NOON.toISOString();
const visits = [{ gene: 'tp53', variant: { chr: '17', pos: 5, ref: 'C', alt: 'T' }, date }, { hgvs: 'NM_1:c.5del' }];

const open = (inputs = {}) => mount(PageHistoryComponent, inputs, [provideRouter([])]);
const states = () => textOf('app-screen-state p:first-of-type');

beforeAll(() => void vi.setSystemTime(NOON));
afterAll(() => void vi.useRealTimers());

it('lists visits by age, filters them, and counts a day’s variants without its POST requests', async () => {
  open();
  await answer('GET', VISITS, visits);
  await answer('GET', STATISTICS, [
    { date, reqGetVarApi: 1, reqPostVarApi: 50, varPostVarApi: 8 },
    { reqGetVarApi: 3 },
  ]);

  expect(textOf('app-visit-list :is(h2, app-mark)')).toEqual([
    'Today',
    'TP53',
    '17-5-C-T',
    'Older',
    'N/A',
    'NM_1:c.5del',
  ]);
  expect(all('app-visit-list a').map((link) => link.getAttribute('href'))).toEqual(['/variant/hg38/17-5-C-T']);
  // 1 GET request plus 8 variants sent by POST make 9. The 50 POST requests are left out, and so
  // is the entry without a date.
  expect(all('[title*="calls on"]:not([title^=No])').map(({ title }) => parseInt(title))).toEqual([9]);
  expect(all('tbody tr')).toHaveLength(2);

  // The visit holds its chromosome as "17", so this finds it only once the "chr" has been taken
  // off.
  type('Filter the history', 'chr17-5-C-T');
  expect(textOf('app-visit-list a')).toEqual(['17-5-C-T']);
  type('Filter the history', 'brca');
  expect(states()).toEqual(['No variants found matching "brca". Try a different search term.']);
  press('Clear filter');
  expect(all('app-visit-list li')).toHaveLength(2);
});

// A 403 is a refusal, about which the statistics stay silent; a 500 is reported for both requests.
it.each([
  [403, ['The history could not be loaded.']],
  [500, ['The history could not be loaded.', 'The API usage could not be loaded.']],
])('never reads as an empty history while loading or after a %i', async (status, expected) => {
  open();
  expect(states()).toEqual(['Loading...']);
  await answer('GET', VISITS, {}, status);
  await answer('GET', STATISTICS, {}, status);
  expect(states()).toEqual(expected);
});

it('empties and loads again when the address or the user changes', async () => {
  const { update } = open({ accountId: '9', ip: '10.0.0.1' });
  expect((await answeredRequest('GET', VISITS, visits)).params.toString()).toBe('accountId=9');
  expect((await answeredRequest('GET', STATISTICS, [])).params.toString()).toBe('accountId=9&ip=10.0.0.1');

  update({ accountId: undefined, ip: undefined });
  expect(all('app-visit-list, table')).toEqual([]);
  // Inputs that are undefined must leave no query parameters behind, not even empty ones.
  expect((await answeredRequest('GET', VISITS, visits)).params.keys()).toEqual([]);

  // Only the user's id changes here, and that alone has to start both requests anew.
  TestBed.inject(AppSignalStateService).setUser({ id: 2, login: 'ben' });
  await answer('GET', VISITS, []);
  expect(states()).toEqual([expect.stringMatching(/^No variants have been analyzed yet/)]);
});
