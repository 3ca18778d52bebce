/*
 * Checks how score texts are read, split between transcripts and recognised as empty.
 */
import { expect, it } from 'vitest';
import { furtherScores, isEmptyScore, scoreText } from './score-text';

it('a score is a number, a list of numbers or a text', () => {
  const scores = [0.987, '0.123;.;0.5', '.;0.123;0.123;0.5', '=5/3', '-1e-2x', undefined];
  expect(scores.map(scoreText)).toEqual(['0.99', '0.12', '0.12, 0.50', '=5/3', '-0.010', '']);
  // ".;0.2;0.9" has no further scores because `scoreText` already lists them all.
  expect(['0.2;.;0.9;0.2', '-1;4.5', '.;0.2;0.9', 0.2].map(furtherScores)).toEqual([['0.90'], ['4.5'], [], []]);
  expect(['.', '.;.', null, '', 0].map(isEmptyScore)).toEqual([true, true, true, false, false]);
});
