/*
 * Checks filters, paging and dates of the generated cases against numbers that follow from their
 * fixed count and rotation.
 */
import { expect, it } from 'vitest';
import { type CaseFilters, findCasePage, NO_FILTERS } from './case-list';

// Closed is every fourth case, 21 of 87, so page 3 holds just the last one. Open and High sit at
// different places in their lists of four and never meet.
it.each<[Partial<CaseFilters>, page: number, total: number, shown: number, first?: string]>([
  [{}, 1, 87, 10, 'CAS-2026-1000'],
  [{}, 9, 87, 7, 'CAS-2026-1080'],
  [{ status: 'Closed' }, 3, 21, 1, 'CAS-2026-1083'],
  [{ status: 'Closed' }, 8, 21, 0],
  [{ status: 'Open', priority: 'High' }, 1, 0, 0],
  [{ query: 'request #100' }, 1, 10, 10, 'CAS-2026-1000'],
  [{ query: 'cas-2026-1086' }, 1, 1, 1, 'CAS-2026-1086'],
  [{ query: '1086 ' }, 1, 0, 0],
  [{ assignment: 'me', dateFrom: '2030-01-01' }, 1, 87, 10, 'CAS-2026-1000'],
])('%j, page %d: %d cases, of which %d from %s', (filters, page, total, shown, first) => {
  const answer = findCasePage({ ...NO_FILTERS, ...filters }, page, 10);
  expect([answer.total, answer.data.length, answer.data[0]?.id]).toEqual([total, shown, first]);
});

it('dates the cases back from today, one for each day', () => {
  // Half an hour before midnight in UTC, where a local date could already be the next day.
  const { data } = findCasePage(NO_FILTERS, 1, 3, Date.parse('2026-03-01T23:30:00Z'));
  expect(data.map(({ createdAt }) => createdAt)).toEqual(['2026-03-01', '2026-02-28', '2026-02-27']);
});
