import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  generateLogin,
  isLogin,
  isPassword,
  computeRange,
  daysBefore,
  maxTotal,
  toDateTimeLocalValue,
} from './accounts.ts';

test('a login is proposed from the part of the address before the at sign', () => {
  assert.deepEqual(['Lab.Team_01@x.org', 'Über.Lab@x@y', '9lives', '..a..b..@x', '@x'].map(generateLogin), [
    'lab-team-01',
    'ber-lab',
    '9lives',
    'a-b',
    '',
  ]);
});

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

test('local times and calendar days hold across a change of the clocks', () => {
  process.env['TZ'] = 'Europe/Warsaw';
  const now = Date.parse('2026-03-29T12:07:59Z');
  assert.deepEqual([now, daysBefore(now, 1)].map(toDateTimeLocalValue), ['2026-03-29T14:07', '2026-03-28T14:07']);
});

test('a range of statistics is made of UTC dates, and a custom one must be whole and in order', () => {
  process.env['TZ'] = 'Asia/Tokyo';
  const now = Date.parse('2026-03-05T20:00Z');
  assert.deepEqual(computeRange('1d', now), { from: '2026-03-05', to: '2026-03-05' });
  assert.deepEqual(computeRange('3m', now), { from: '2025-12-06', to: '2026-03-05' });
  assert.deepEqual(computeRange('custom', now, '2026-01-02', '2026-01-02'), { from: '2026-01-02', to: '2026-01-02' });
  assert.equal(computeRange('custom', now, '2026-01-03', '2026-01-02'), undefined);
  assert.equal(computeRange('custom', now, '', '2026-01-02'), undefined);
});

test('the axis of a chart ends above its largest total, and never at 0', () => {
  assert.deepEqual([[], [0], [3, 10], [50], [100]].map(maxTotal), [1, 1, 11, 56, 111]);
});
