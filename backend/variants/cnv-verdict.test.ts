/*
 * Pins the limits at which gene counts and point sums change a CNV's criteria and verdict, with
 * values on both sides of them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { byGeneCount, countedGenes, verdictOf } from './cnv-verdict.ts';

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
    // With no genes, the 1A criterion is undefined and drops out, which leaves 3A alone.
    const criteria = byGeneCount(type, count).filter((criterion) => criterion !== undefined);
    assert.equal(criteria.map(({ criterium, points }) => `${criterium} ${points}`).join(), expected);
  }
});

test('genes in harmless regions count, unless nearly all are such', () => {
  const harmless = [{ start: 1, end: 40 }];
  // Genes at 10 to 20 lie wholly within the region; those at 30 to 50 only overlap it, so they
  // still count.
  const genes = (inside: number, outside: number) => [
    ...Array.from({ length: inside }, () => ({ start: 10, end: 20 })),
    ...Array.from({ length: outside }, () => ({ start: 30, end: 50 })),
  ];
  // 8 of 10 reaches the share of 0.8, so 2 count; 7 of 9 is about 0.78, so all 9 do.
  assert.deepEqual(
    [genes(8, 2), genes(7, 2), []].map((one) => countedGenes(one, harmless)),
    [2, 9, 0],
  );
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
