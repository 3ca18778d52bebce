/*
 * Pins down how many results each kind of text gives, including texts that must find nothing.
 */
import { expect, it } from 'vitest';
import { findTerms, findVariants } from './evidence-search';

it.each([
  ['rs60910145', 2],
  ['chr7-140453136-A-T', 1],
  ['RS60910145', 0],
  ['NM_004333.4:c.1799T>A', 0],
])('%s finds %i variants', (text, count) => {
  expect(findVariants(text)).toHaveLength(count);
});

// The text is not trimmed: ` (` keeps its space and is found in all seven terms.
it.each([
  ['s', 0],
  ['se', 3],
  ['SEIZ', 1],
  ['hp:0001', 4],
  [' (', 7],
  ['zzz', 0],
])('"%s" finds %i terms', (text, count) => {
  expect(findTerms(text)).toHaveLength(count);
});
