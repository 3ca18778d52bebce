/*
 * Checks the search words by decoding the query of each path, so the expectations stay readable.
 */
import { expect, it } from 'vitest';
import { literatureLinks } from './literature-links';

it('the literature is searched for every name of the variant', () => {
  const place = { chr: '3', pos: 10, ref: 'C', alt: 'T' };
  const links = literatureLinks({ ...place, aaRef: ' R', aaAlt: '*', aaPos: 97, hgvsCoding: 'c.289+1C>T', rs: '50' });
  expect(links.map(({ name, path }) => [name, ...new URL(path, 'https://host').searchParams.values()])).toEqual([
    ['Google Scholar', '("c.289+1C>T" | "R97*" | "Arg97Stop" | "50" | "3-10-C-T")'],
    ['PubMed', '(c.289+1C>T OR R97* OR Arg97Stop OR 50 OR 3-10-C-T)'],
    ['LitVar', 'rs50'],
  ]);
  expect(literatureLinks(place).length).toBe(2);
  // No term comes of this: the rs is a number, the residue position is 0, and the place has only a
  // chromosome.
  expect(literatureLinks({ rs: 50, chr: '3', aaRef: 'R', aaAlt: 'H', aaPos: 0 })).toEqual([]);
});
