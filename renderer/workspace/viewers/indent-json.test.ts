/*
 * Compares indentJson() with the layout of JSON.stringify(), and checks that numbers which a
 * double cannot hold keep their digits.
 */
import { expect, it } from 'vitest';
import { indentJson } from './indent-json';

it('lays JSON out as the language does', () => {
  const text = String.raw` { "a\"[": [1, {"b": "\u00e9, \\"}, [ ], {}],	"c" : null } `;
  expect(indentJson(text)).toBe(JSON.stringify(JSON.parse(text), null, 2));
});

it('changes no number', () => {
  expect(indentJson('[12345678901234567890,1e-400]')).toBe('[\n  12345678901234567890,\n  1e-400\n]');
});
