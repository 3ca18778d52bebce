/*
 * Pins how typed text becomes a region, how wide its window is and which page answers it.
 */
import { expect, it } from 'vitest';
import { pageOfQuery, readPositionQuery, regionTitle, windowAround } from './position-query';

// 100-200 has a margin of 25. For 5-9 it is 1, and for 100-101 a quarter would be 0.25, so it is
// raised to 1.
it.each([
  ['7:100-200', 'Region 7-100-200', 75, 225],
  ['chr1 100 200', 'Region chr1-100-200', 75, 225],
  ['X|5|9', 'Region X-5-9', 4, 10],
  ['7-100:200', 'Region 7-100-200', 75, 225],
  ['7:100 200', 'Region 7-100-200', 75, 225],
  ['7:100-101', 'Region 7-100-101', 99, 102],
  ['7-100', 'Region 7-100', 100, 100],
])('reads %s', (query, title, start, end) => {
  const region = readPositionQuery(query);
  expect(region && [regionTitle(region), windowAround(region)]).toEqual([title, { start, end }]);
});

it.each(['TP53', '7:1000,2000', '7:200-100', '7-100-A-T', ''])('takes "%s" for no region', (query) => {
  expect(readPositionQuery(query)).toBeUndefined();
});

it('sends only structural variants to the CNV page', () => {
  // The type must be in capitals and followed by a sign that is neither letter nor digit.
  const queries = ['DEL 7-100-200', 'DUP_1-100-200', 'INV:1:5-9', 'del 7-100-200', 'DELX', 'DEL', 'INVS c.1A>G'];
  expect(queries.filter((query) => pageOfQuery(query) === '/cnv')).toEqual(queries.slice(0, 3));
});
