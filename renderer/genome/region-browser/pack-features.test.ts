/*
 * Runs packFeatures on spans written as text and compares the rows in input order, for the window
 * 5-100.
 */
import { expect, it } from 'vitest';
import { packFeatures } from './pack-features';

it.each([
  ['touching items share a row', '10-20 20-30', 0, 0, [0, 0]],
  ['a gap keeps them apart', '10-20 22-30 33-40', 0, 3, [0, 1, 0]],
  ['a short item keeps room for its label', '10-12 14-30 15-16', 5, 0, [0, 1, 0]],
  ['what lies wholly in the window stands on top', '0-200 2-50 40-60', 0, 0, [2, 1, 0]],
  ['an item fits before those placed earlier', '50-60 70-80 2-50 3-75', 0, 0, [0, 0, 0, 1]],
])('%s', (_, spans, minimumWidth, gap, rows) => {
  // parseInt stops at the hyphen, so '10-20' gives start 10.
  const items = spans.split(' ').map((span) => ({ start: Number.parseInt(span), end: Number(span.split('-')[1]) }));
  const packed = packFeatures(items, { start: 5, end: 100 }, () => minimumWidth, gap);
  // Packed items come in placing order, so each is found by identity.
  expect(items.map((item) => packed.find(({ region }) => region === item)?.row)).toEqual(rows);
});
