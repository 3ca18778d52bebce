/*
 * Checks the limit for each style of line break; a trailing break opens another line.
 */
import { expect, it } from 'vitest';
import { maxLines } from './max-lines';

it.each([
  ['', true],
  ['a\r\nb', true],
  ['a\nb\n', false],
  ['a\rb\r\nc', false],
])('counts %j as at most two lines: %s', (text, valid) => {
  expect(maxLines(2)({ value: () => text }) === null).toBe(valid);
});
