/*
 * Checks that a search answered with several samples of one name offers a choice instead of
 * navigating, and that picking one opens it and closes the list.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { mount } from '../../query/query.fixture';
import { all, answer, first, press, rendered, textOf } from '../../screen.fixture';
import { GlobalSearch } from './global-search';

const samples = [
  { publicId: 'own', name: 'Schmidt', createdDate: '2026-01-01T00:00:00Z' },
  {
    publicId: 'b',
    name: 'Schmidt',
    createdDate: '2026-01-02T00:00:00Z',
    shared: { owner: 'eve', organization: 'aaa' },
  },
];

// The answer carries both a url and samples, so staying at '/' proves that the samples win. The
// sample without a shared block is the user's own.
it('lets the user choose between patients of one name, and opens none by itself', async () => {
  mount(GlobalSearch, {}, [provideRouter([{ path: '**', children: [] }])]);
  const router = TestBed.inject(Router);
  Object.assign(first('input[type=search]'), { value: 'Schmidt' });
  press('Search');
  await answer('GET', '/api-x/search', { parsedQueries: [{ type: 'SAMPLE', url: '/sample2/own', samples }] });
  expect([router.url, textOf('app-named-samples li')]).toEqual([
    '/',
    [expect.stringContaining('your own'), expect.stringContaining('by eve, shared with aaa')],
  ]);

  // Index 1 is the shared sample, not the one the answer's url points to.
  all('app-named-samples li a')[1]?.click();
  await rendered();
  await vi.waitFor(() => expect(router.url).toBe('/sample2/b'));
  expect(all('app-named-samples')).toEqual([]);
});
