import assert from 'node:assert/strict';
import { test } from 'node:test';
import { isLogin, isPassword } from './credentials.ts';

test('a login has 4 to 24 characters, begins with a letter and has hyphens only between others', () => {
  const good = ['a-b-cd', 'lab1', 'a'.repeat(24)];
  const bad = ['abc', 'abcd-', 'ab--cd', 'Abcd', '9lives', 'a'.repeat(25), 'abcd\n'];
  assert.deepEqual([...good, ...bad].filter(isLogin), good);
});

test('a password needs a digit and both cases of A to Z on one line', () => {
  const good = ['Abcdefg1', 'A b1'.padEnd(30, 'é')];
  const bad = ['Abcdef1', 'abcdefg1', 'ABCDEFG1', 'Abcdefgh', 'Ébcdefg1', 'Abcd\nefg1'];
  const long = 'Ab1'.padEnd(31, 'x');
  assert.deepEqual(
    [...good, ...bad, long].filter((text) => isPassword(text)),
    good,
  );
  assert.ok(isPassword(long, Infinity));
});
