import assert from 'node:assert/strict';
import { test } from 'node:test';
import { geneticCodeOf, translate } from '#shared/genetic-code';

test('the mitochondrion reads four codons in its own way', () => {
  const bases = 'ATG' + 'TGA' + 'ATA' + 'AGA' + 'AGG' + 'CNT' + 'GC';
  assert.equal(translate(bases, geneticCodeOf('17')), 'M*IRRX');
  assert.equal(translate(bases, geneticCodeOf('chrMT')), 'MWM**X');
});
