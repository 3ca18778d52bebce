/*
 * Pins down the edge cases of reading a document's leading block and of removing comments from its
 * text.
 */
import { expect, it } from 'vitest';
import { parseFrontmatter, removeComments } from './frontmatter';

// The first colon splits a line, the last of two equal keys wins, and quotes are kept. A space or
// byte order mark before the hyphens means there is no block.
it.each([
  ['---\ntitle: A: B \r\nno colon\n: x\ntitle: "C: D"\n---\n\n  # Body', { title: '"C: D"' }, '# Body'],
  ['---\ntitle: A --- B\n---\nBody', { title: 'A' }, 'B\n---\nBody'],
  ['---\n---\nBody', {}, 'Body'],
  ['------\nBody', {}, 'Body'],
  ['---\ntitle: A\nBody', {}, '---\ntitle: A\nBody'],
  [' ---\ntitle: A\n---\nBody', {}, ' ---\ntitle: A\n---\nBody'],
  ['\uFEFF---\ntitle: A\n---\n', {}, '\uFEFF---\ntitle: A\n---\n'],
  ['', {}, ''],
])('parses %j', (document, metadata, text) => {
  expect(parseFrontmatter(document)).toEqual({ metadata, text });
});

it('removes whole comments only', () => {
  expect(removeComments('a<!-- 1\n2 -->b`<!---->`<!-- c')).toBe('ab``<!-- c');
});
