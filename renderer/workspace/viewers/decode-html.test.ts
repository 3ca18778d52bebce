/*
 * Each row's last character comes out right when UTF-8, the declared charset, Latin-1 or UTF-16 is
 * chosen correctly.
 */
import { expect, it } from 'vitest';
import { decodeHtml } from './decode-html';

it.each([
  ['\xe2\x89\xa5', '≥'],
  ['\xb5', 'µ'],
  ['<meta charset="iso-8859-2">\xb3', 'ł'],
  ['<meta charset="unheard-of">\xb5', 'µ'],
  ['\xff\xfe\x65\x22', '≥'],
])('reads a report of the bytes %j', (bytes, ending) => {
  expect(decodeHtml(Uint8Array.from(bytes, (byte) => byte.charCodeAt(0))).at(-1)).toBe(ending);
});
