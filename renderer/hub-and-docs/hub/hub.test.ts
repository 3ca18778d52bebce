/*
 * Pins the hub's plain functions without mounting a component: how a full id is split, how row
 * columns are ordered and typed, and how ids are quoted in shell commands.
 */
import { expect, it } from 'vitest';
import { annotateCommand, pullCommand } from './hub-commands';
import { parseHubId } from './hub-id';
import { rowColumns } from './row-columns';

it('splits a full id, and nothing else', () => {
  expect(parseHubId('@lab/different-annotation:2.0.0')).toEqual({
    owner: '@lab',
    name: 'different-annotation',
    version: '2.0.0',
  });
  // The texts lack a version, have a colon or slash too many, contain a space, or are empty. The
  // second argument of `expect` names the one that fails.
  for (const text of ['a/b', 'a/b:1:2', 'a/b/c:1', ' a/b:1', 'a/b:1 ', 'a/b c:1', '']) {
    expect(() => parseHubId(text), text).toThrow('Invalid format');
  }
});

it('shows the place first, and the other columns as they came', () => {
  // `_seq` is null here and still counts as a string column.
  const rows = [{ b: 'x', _ins: 'T', a: 0, _pos: 5, _seq: null }];
  expect(rowColumns(rows).map(({ name, type }) => `${name} ${type}`)).toEqual([
    '_seq string',
    '_pos integer',
    '_ins string',
    'b string',
    'a integer',
  ]);
});

it('keeps a name from becoming a command', () => {
  expect(pullCommand('@lab/a-b_c:1.0')).toBe('java -jar MirevoClient.jar annotation pull --id @lab/a-b_c:1.0');
  // Inside single quotes the shell expands nothing. A quote in the id closes the text, stands
  // escaped, and opens it again: `'\''`.
  expect(pullCommand("a/x$(id)'; rm:1")).toMatch(/ 'a\/x\$\(id\)'\\''; rm:1'$/);
  expect(annotateCommand('a/b', 'a/`id`')).toMatch(/--annotations "a\/b" 'a\/`id`'$/);
});
