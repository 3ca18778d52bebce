/*
 * Checks the helpers for logins, passwords, local times, ranges of statistics, labels and the
 * shell example. Two tests set the time zone of the whole process for themselves, because their
 * results depend on it.
 */
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { test } from 'node:test';
import {
  accountPlanLabel,
  computeRange,
  daysBefore,
  displayUrl,
  formatSize,
  generateLogin,
  isLogin,
  isPassword,
  maxTotal,
  toDateTimeLocalValue,
  usageExample,
} from './accounts.ts';

test('a login is proposed from the part of the address before the at sign', () => {
  // In "Über.Lab" the leading letter is outside a to z and becomes a hyphen, which is then
  // trimmed. A proposal may be no valid login, such as "9lives", or be empty.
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
  // The arrow function matters: `filter` would otherwise pass the index as `longest`, and the
  // first text would be refused for being longer than 0.
  assert.deepEqual(
    [...good, ...bad, long].filter((text) => isPassword(text)),
    good,
  );
  assert.ok(isPassword(long, Infinity));
});

test('local times and calendar days hold across a change of the clocks', () => {
  process.env['TZ'] = 'Europe/Warsaw';
  const now = Date.parse('2026-03-29T12:07:59Z');
  // The day before had another offset, so 24 hours less would give 13:07 instead of 14:07.
  assert.deepEqual([now, daysBefore(now, 1)].map(toDateTimeLocalValue), ['2026-03-29T14:07', '2026-03-28T14:07']);
});

test('a range of statistics is made of UTC dates, and a custom one must be whole and in order', () => {
  process.env['TZ'] = 'Asia/Tokyo';
  // In Tokyo it is already 6 March, 05:00, so a range made of local dates would end a day late.
  const now = Date.parse('2026-03-05T20:00Z');
  assert.deepEqual(computeRange('1d', now), { from: '2026-03-05', to: '2026-03-05' });
  // Both ends count: 89 days back from 5 March is 6 December, which makes 90 days.
  assert.deepEqual(computeRange('3m', now), { from: '2025-12-06', to: '2026-03-05' });
  assert.deepEqual(computeRange('custom', now, '2026-01-02', '2026-01-02'), { from: '2026-01-02', to: '2026-01-02' });
  assert.equal(computeRange('custom', now, '2026-01-03', '2026-01-02'), undefined);
  assert.equal(computeRange('custom', now, '', '2026-01-02'), undefined);
});

test('the axis of a chart ends above its largest total, and never at 0', () => {
  // 50 * 1.1 is slightly more than 55 in floating point, so rounding up gives 56; likewise 100
  // gives 111.
  assert.deepEqual([[], [0], [3, 10], [50], [100]].map(maxTotal), [1, 1, 11, 56, 111]);
});

test('plans, sizes and websites are written for people', () => {
  assert.deepEqual([undefined, 'UNLIMITED_COMMERCIAL'].map(accountPlanLabel), ['Free', 'Unlimited Commercial']);
  assert.deepEqual([1023, 1536, 2 ** 20, 3 * 2 ** 30].map(formatSize), ['1023 B', '1.5 KB', '1.0 MB', '3072.0 MB']);
  assert.deepEqual([undefined, 'https://a.org/', 'http://a.org//', 'a.org'].map(displayUrl), [
    '',
    'a.org',
    'a.org/',
    'a.org',
  ]);
});

test('a shell runs the usage example as one command, whatever the address holds', () => {
  assert.match(usageExample('a.b+c@d.org', ''), /-u a\.b\+c@d\.org:YOUR_API_KEY \\\n/);
  for (const email of ['a.b+c@d.org', 'a&id&@b.org', "o'hara`id`$HOME@b.org", '*@b.org']) {
    const script = `curl() { printf '%s\\n' "$@"; }\n${usageExample(email, 'http://door/cloud')}`;
    assert.deepEqual(execFileSync('sh', ['-c', script], { encoding: 'utf8' }).trimEnd().split('\n').slice(3), [
      `${email}:YOUR_API_KEY`,
      'http://door/cloud/api-public/v1/variant?chr=6&pos=160585140&ref=T&alt=G&genome=hg38',
      '-H',
      'Accept: application/json',
    ]);
  }
});
