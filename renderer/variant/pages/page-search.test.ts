/*
 * Checks what the search page makes of each kind of answer. Every case mounts the page with the
 * same query, answers its one request, and compares list items, notice paragraphs and the router's
 * final address.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it } from 'vitest';
import { mount } from '../../query/query.fixture';
import { answer, textOf } from '../../screen.fixture';
import { PageSearchComponent } from './page-search';

const gene = { type: 'GENE', url: '/gene/hg38/TP53' };
const NO_RESULTS = expect.stringContaining('No results found');

// The columns are body, status, list items, notices and address. A case without an address expects
// "/", meaning that the page did not navigate: only the single recognised reading without samples
// leads on.
it.each([
  [{ parsedQueries: [gene] }, 200, [gene.url], [], gene.url],
  [{ parsedQueries: [{ ...gene, type: 'UNKNOWN' }] }, 200, [], ['Your query was not recognized.']],
  [
    { parsedQueries: [{ ...gene, type: 'ERROR', errorMsg: 'Why.' }] },
    200,
    [gene.url],
    ['Your query was not recognized.', 'Why.'],
  ],
  [
    { parsedQueries: [{ type: 'SAMPLE', url: '/sample2/a', samples: [{ publicId: 'a' }, { publicId: 'b' }] }] },
    200,
    [expect.stringContaining('Several samples'), expect.anything(), expect.anything()],
    [],
  ],
  [{ parsedQueries: [gene, gene] }, 200, [NO_RESULTS], ['Your query is not fully understood.']],
  [null, 200, [NO_RESULTS], ['Your query was not recognized.']],
  [{}, 404, [], ['Query not recognized.']],
  [{ message: 'Busy.' }, 503, [], [expect.stringMatching(/^Error while contacting backend, try again.\sBusy.$/)]],
])('shows what %j with status %i means', async (body, status, items, messages, address = '/') => {
  // The wildcard route accepts whatever address the page navigates to, without a component behind
  // it.
  mount(PageSearchComponent, { q: 'TP53' }, [provideRouter([{ path: '**', children: [] }])]);
  await answer('GET', '/api-x/search', body, status);
  expect([textOf('li'), textOf('app-notice p'), TestBed.inject(Router).url]).toEqual([items, messages, address]);
});
