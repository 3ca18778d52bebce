import assert from 'node:assert/strict';
import { test } from 'node:test';
import { byGeneCount, verdictOf } from './cnv-verdict.ts';

test('the number of genes decides sections 1 and 3', () => {
  for (const [count, type, expected] of [
    [0, 'DEL', 'LOSS_3A 0'],
    [24, 'DEL', 'LOSS_1A 0,LOSS_3A 0'],
    [25, 'DEL', 'LOSS_1A 0,LOSS_3B 0.45'],
    [35, 'DEL', 'LOSS_1A 0,LOSS_3C 0.9'],
    [34, 'DUP', 'GAIN_1A 0,GAIN_3A 0'],
    [49, 'DUP', 'GAIN_1A 0,GAIN_3B 0.45'],
    [50, 'DUP', 'GAIN_1A 0,GAIN_3C 0.9'],
  ] as const) {
    const criteria = byGeneCount(type, count).filter((criterion) => criterion !== undefined);
    assert.equal(criteria.map(({ criterium, points }) => `${criterium} ${points}`).join(), expected);
  }
});

test('the sum decides the verdict', () => {
  const sums = [1.9, 0.99, 0.98, 0.9, 0.89, 0, -0.89, -0.9, -0.98, -0.99];
  assert.deepEqual(sums.map(verdictOf), [
    'Pathogenic',
    'Pathogenic',
    'Likely_pathogenic',
    'Likely_pathogenic',
    'Uncertain_significance',
    'Uncertain_significance',
    'Uncertain_significance',
    'Likely_benign',
    'Likely_benign',
    'Benign',
  ]);
});
