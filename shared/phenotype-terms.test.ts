/*
 * Checks that HPO ids are read leniently from free text and written with at least seven digits.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { formatHpoId, parseHpoIds } from '#shared/phenotype-terms';

test('ids are read in every spelling and written in one', () => {
  // "HP:0000000" drops out as zero, "abc" and "12x" as NaN, while the repeated 1250 stays.
  assert.deepEqual(parseHpoIds('HP:0001250, 1250;hp0000118\nHP 7 HP:0000000 abc 12x'), [1250, 1250, 118, 7]);
  assert.deepEqual([1, 12345678].map(formatHpoId), ['HP:0000001', 'HP:12345678']);
});
