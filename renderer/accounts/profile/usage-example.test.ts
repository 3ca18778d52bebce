/*
 * Checks that address and key stay one shell word in the pasted curl command, whatever characters
 * the address holds.
 */
import { expect, it } from 'vitest';
import { usageExample } from './usage-example';

it.each([
  ['a.b+c@d.org', 'a.b+c@d.org:YOUR_API_KEY'],
  ['a&id&@b.org', "'a&id&@b.org:YOUR_API_KEY'"],
  ["o'hara`id`$HOME@b.org", String.raw`'o'\''hara` + "`id`$HOME@b.org:YOUR_API_KEY'"],
  ['*@b.org', "'*@b.org:YOUR_API_KEY'"],
])('a shell reads the address %s as one word', (email, word) => {
  // Splitting at the line breaks leaves the joining backslash at the end of the first two lines.
  expect(usageExample(email, 'http://door/cloud').split('\n')).toEqual([
    String.raw`curl -X 'GET' -u ${word} ` + '\\',
    String.raw`'http://door/cloud/api-public/v1/variant?chr=6&pos=160585140&ref=T&alt=G&genome=hg38' ` + '\\',
    "-H 'Accept: application/json'",
  ]);
});
