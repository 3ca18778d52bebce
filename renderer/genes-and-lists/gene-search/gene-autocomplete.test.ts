/*
 * Drives GeneAutocomplete through its input and keys, with fake timers for the typing pause and a
 * test API for the server. Both outputs are gathered into one list, so their order can be checked
 * along with their values. The first test covers debouncing, cancelling and the choice by keys,
 * the second a failed search and its retry.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { all, answer, hitKey, press, textOf, type } from '../../screen.fixture';
import { GeneAutocomplete } from './gene-autocomplete';

const SEARCH = ['GET', '/api-x/v1/genes/autocomplete'] as const;
const GENES = [{ symbol: 'BRCA1', hgncId: 1100 }, { symbol: 'BRCA2' }];

let reported: unknown[];

beforeEach(() => {
  vi.useFakeTimers();
  // jsdom has no scrollIntoView, which the component calls on the arrow keys.
  Element.prototype.scrollIntoView = () => {};
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const { componentInstance } = TestBed.createComponent(GeneAutocomplete);
  reported = [];
  componentInstance.selectionChange.subscribe((gene) => reported.push(gene));
  componentInstance.symbolSelected.subscribe((symbol) => reported.push(symbol));
});
afterEach(() => vi.useRealTimers());

function enter(...texts: string[]): void {
  for (const text of texts) type('Search gene', text);
  vi.advanceTimersByTime(300);
}

test('only the latest text is searched, and choosing by keys starts no search', async () => {
  enter('B', 'BR');
  const slow = takeRequests();
  enter('BRC');
  expect(slow.map(({ cancelled }) => cancelled)).toEqual([true]);
  await answer(...SEARCH, GENES);

  hitKey('input', 'Enter');
  type('Search gene', 'BRCA');
  // From no highlight, up goes to the last gene, hence BRCA2 below.
  hitKey('input', 'ArrowUp');
  hitKey('input', 'Enter');
  // The pause for "BRCA" ends here, but the text is already "BRCA2", so nothing is searched.
  vi.advanceTimersByTime(300);
  expect(reported).toEqual([GENES[1], 'BRCA2']);
  expect([takeRequests(), all('[role=listbox]')]).toEqual([[], []]);

  // Already searched, so the two genes are still here and no request goes out.
  enter('BRC');
  hitKey('input', 'ArrowDown');
  expect([takeRequests(), textOf('[role=option] app-mark')]).toEqual([[], ['BRCA1', 'BRCA2']]);
  press('Clear');
  expect(reported.at(-1)).toBeNull();
});

test('a failure is not "no genes", and the same text can be tried again', async () => {
  enter('BRCA1');
  await answer(...SEARCH, {}, 503);
  expect(textOf('[role=listbox]')).toEqual(['Genes could not be searched.']);
  enter('BRCA', 'BRCA1');
  await answer(...SEARCH, []);
  expect(textOf('[role=listbox]')).toEqual(['No genes found matching "BRCA1"']);
});
