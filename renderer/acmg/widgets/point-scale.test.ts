/*
 * Checks the pin's text, caption and position at zone borders, between whole scores and beyond
 * both ends. Positions are compared approximately because they are fractions of 24 points, such as
 * 12.5 / 24 = 52.083 %.
 */
import { expect, test } from 'vitest';
import { pinOf } from './point-scale';

test.each([
  [-12, '<-10', 'Benign', 0],
  [-7, '-7', 'Benign', 12.5],
  [-6, '-6', 'Likely Benign', 16.667],
  [0, '0', 'Uncertain · Cold', 41.667],
  [2.5, '+2.5', 'Uncertain · Warm', 52.083],
  [5, '+5', 'Uncertain · Hot', 62.5],
  [5.5, '+5.5', 'Uncertain · Cold', 64.583],
  [6, '+6', 'Likely Pathogenic', 66.667],
  [10, '+10', 'Pathogenic', 83.333],
  [20, '>+14', 'Pathogenic', 100],
])('%d points are pinned as %s, %s', (score, text, caption, left) => {
  expect(pinOf(score)).toMatchObject({ text, caption, left: expect.closeTo(left) });
});
