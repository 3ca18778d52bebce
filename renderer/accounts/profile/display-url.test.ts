/*
 * Pins the edge cases of `displayUrl`: a missing address, both schemes and a doubled slash.
 */
import { expect, it } from 'vitest';
import { displayUrl } from './display-url';

it('shows an address without its scheme and its last slash', () => {
  const shown = [undefined, 'https://a.org/', 'http://a.org//', 'a.org'].map(displayUrl);
  expect(shown).toEqual(['', 'a.org', 'a.org/', 'a.org']);
});
