/*
 * Checks that parentheses stay in the path, that escapes are decoded exactly once, so %2525
 * becomes %25 and not %, and that a second question mark ends the query.
 */
import { expect, it } from 'vitest';
import { AppUrlSerializer } from './app-url-serializer';

it.each([
  ['/variant/hg38/NM_1.4(TP53):c.1A%3EG?a=1', ['variant', 'hg38', 'NM_1.4(TP53):c.1A>G'], { a: '1' }],
  ['/search?q=100%25', ['search'], { q: '100%' }],
  ['/a%2525/b%2Fc?q=%2525', ['a%25', 'b/c'], { q: '%25' }],
  ['/search?q=a?b', ['search'], { q: 'a' }],
])('reads %s', (url, segments, query) => {
  const { root, queryParams } = new AppUrlSerializer().parse(url);
  expect([root.children['primary']?.segments.map(({ path }) => path), queryParams]).toEqual([segments, query]);
});
