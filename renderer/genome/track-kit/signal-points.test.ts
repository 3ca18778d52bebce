/*
 * Checks how features become points and how points are gathered into bins.
 */
import { expect, it } from 'vitest';
import { binSignalValues, signalPointsOf } from './signal-points';

it('counts from 1, keeps a score of 0 and drops a feature without one', () => {
  const features = [
    { start: 9, end: 10, score: 0 },
    { start: 10, end: 11 },
    { start: 99, end: 199, score: 2, minScore: 0, maxScore: 3 },
  ];
  // The strict comparison also fails on a key that is present but undefined, so a single base must
  // have no `end` at all.
  expect(signalPointsOf(features)).toStrictEqual([
    { pos: 10, value: 0 },
    { pos: 100, end: 200, value: 2, min: 0, max: 3 },
  ]);
});

it('bins only more points than are wanted, and keeps the extremes of summaries', () => {
  const points = [
    { pos: 0, value: 99 },
    { pos: 1, value: 1 },
    { pos: 4, value: 3, min: -5, max: 7 },
    { pos: 5, value: 4 },
    { pos: 11, value: 6 },
  ];
  expect(binSignalValues(points, 5, 0, 10)).toBe(points);
  expect(binSignalValues(points, 0, 0, 10)).toEqual([]);
  // Each bin is 10 / 3 bases wide. Position 0 falls before the window and is dropped, while 11
  // would land in a fourth bin and is held to the last. The first mean is (1 + 3) / 2.
  expect(binSignalValues(points, 3, 0, 10)).toEqual([
    { pos: 1, end: 4, value: 2, min: -5, max: 7 },
    { pos: 4, end: 8, value: 4, min: 4, max: 4 },
    { pos: 8, end: 11, value: 6, min: 6, max: 6 },
  ]);
});
