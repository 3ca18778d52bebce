import assert from 'node:assert/strict';
import { test } from 'node:test';
import { nameApart } from './name-apart.ts';

test('the folder stands beside equal names, from where it differs, and beside no other', () => {
  const cases: [string[], string[]][] = [
    [
      ['/d/Patient Anna/out/a.vcf', '/d/Patient Boris/out/a.vcf', '/d/b.vcf'],
      ['a.vcf (Patient Anna/out)', 'a.vcf (Patient Boris/out)', 'b.vcf'],
    ],
    [
      ['/x/1/a', '/x/2/a', '/y/1/a'],
      ['a (x/1)', 'a (2)', 'a (y/1)'],
    ],
    [
      ['/a', '/out/a', '/out/out/a'],
      ['a (/)', 'a (/out)', 'a (out/out)'],
    ],
    [
      ['C:\\Anna\\a', 'C:\\Boris\\a', 'C:\\Boris\\a'],
      ['a (Anna)', 'a (Boris)', 'a (Boris)'],
    ],
  ];
  for (const [paths, labels] of cases) {
    const all = paths.map((path) => ({ name: path.replace(/.*[\\/]/, ''), path }));
    assert.deepEqual(
      all.map((one) => nameApart(one, all)),
      labels,
    );
  }
  const samples = ['/Anna/a.vcf', '/Anna/a.bam', '/Boris/a.bam'].map((path) => ({ name: 'a', path }));
  assert.deepEqual(
    samples.map((one) => nameApart(one, samples)),
    ['a (a.vcf)', 'a (Anna/a.bam)', 'a (Boris)'],
  );
  const unplaced = { name: 'a' };
  const sent = [unplaced, { name: 'a', path: '/Anna/a' }];
  assert.deepEqual(
    sent.map((one) => nameApart(one, sent)),
    ['a', 'a (Anna)'],
  );
});
