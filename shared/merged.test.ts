import assert from 'node:assert/strict';
import { test } from 'node:test';
import { merged } from './merged.ts';

interface Sample {
  name: string;
  diagnosis?: string;
  affected?: boolean;
  labels?: string[];
}

const seen: Sample = { name: 'Mum', diagnosis: 'PV', affected: true, labels: ['a', 'b'] };

const cases: [what: string, stored: Sample, wanted: Partial<Sample>, expected: Sample, clashes?: string[]][] = [
  [
    'what I left alone stays as others made it',
    { ...seen, diagnosis: 'ET' },
    { ...seen, name: 'Ada' },
    { ...seen, name: 'Ada', diagnosis: 'ET' },
  ],
  [
    'what both changed is a clash and stays',
    { ...seen, diagnosis: 'ET' },
    { ...seen, diagnosis: 'PMF' },
    { ...seen, diagnosis: 'ET' },
    ['diagnosis'],
  ],
  [
    'what both changed alike is none',
    { ...seen, diagnosis: 'ET' },
    { ...seen, diagnosis: 'ET' },
    { ...seen, diagnosis: 'ET' },
  ],
  [
    'a member that is not sent is emptied',
    seen,
    { name: 'Mum', affected: true, labels: ['a', 'b'] },
    { ...seen, diagnosis: undefined },
  ],
  [
    'emptying what others changed is a clash',
    { ...seen, diagnosis: 'ET' },
    { ...seen, diagnosis: undefined },
    { ...seen, diagnosis: 'ET' },
    ['diagnosis'],
  ],
  [
    '"no" is not "unknown"',
    { ...seen, affected: undefined },
    { ...seen, affected: false },
    { ...seen, affected: undefined },
    ['affected'],
  ],
  [
    'lists merge item by item',
    { ...seen, labels: ['b', 'a', 'ben'] },
    { ...seen, labels: ['a', 'ada'] },
    { ...seen, labels: ['a', 'ben', 'ada'] },
  ],
  [
    'a list that only I touched is taken as it is',
    seen,
    { ...seen, labels: ['b', 'a'] },
    { ...seen, labels: ['b', 'a'] },
  ],
  [
    'an emptied list keeps what others have added',
    { ...seen, labels: ['a', 'b', 'ben'] },
    { ...seen, labels: [] },
    { ...seen, labels: ['ben'] },
  ],
];

for (const [what, stored, wanted, expected, clashes = []] of cases) {
  test(what, () => assert.deepEqual(merged(stored, wanted, seen), { record: expected, clashes }));
}

test('a record is the same in any order of its members, at any depth', () => {
  const of = (place: object) => ({ place: [{ place }] });
  const stored = of({ id: 1, name: 'Kraków' });
  const wanted = of({ id: 2, name: 'Lviv' });
  assert.deepEqual(merged(stored, wanted, of({ name: 'Kraków', id: 1 })), { record: wanted, clashes: [] });
});

test('who says not what they saw wins', () => {
  const stored = { ...seen, diagnosis: 'ET' };
  assert.deepEqual(merged(stored, { diagnosis: 'PMF', labels: ['c'] }).record, {
    ...stored,
    diagnosis: 'PMF',
    labels: ['c'],
  });
});

test('lists that a script makes very long are merged at once', () => {
  const labels = (start: number, length: number) => Array.from({ length }, (_, index) => `label ${start + index}`);
  const { record } = merged({ labels: labels(0, 20_000) }, { labels: labels(1, 20_000) }, { labels: labels(0, 1) });
  assert.deepEqual(record, { labels: labels(1, 20_000) });
});
