/*
 * Renders the frequency and score lines with given inputs and compares the visible text of their
 * cells.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { textOf } from '../../screen.fixture';
import { DisplayFrequencyComponent } from './display-frequency';
import { DisplayScoreComponent } from './display-score';

/**
 * Takes the inputs by name, so one helper serves both components; a name that the component does
 * not declare is an error in `setInput`.
 */
function cells(row: Type<unknown>, inputs: object): string[] {
  const { componentRef } = TestBed.createComponent(row);
  for (const [name, value] of Object.entries(inputs)) componentRef.setInput(name, value);
  // Reads the direct children of the line, one text per cell. Cells without text, such as a
  // missing prediction, are dropped, so the expected lists hold only what a reader sees.
  return textOf('.flex-wrap > *').filter(Boolean);
}

// Zero is shown and null is left out; an XY value alone does not bring up the line.
it.each([
  [{ AF: 0, AC: null, hom: 0, filter: 'PASS' }, ['AF: 0.00', 'Hom.: 0']],
  [{ AN: 8, filter: 'AC0' }, ['Data not reliable, filtered out with message: AC0', 'AN: 8']],
  [{ AF_XY: 0.5 }, []],
  [{ AF: null, displayAlways: true }, ['The variant is not present, suggesting it is rare.']],
])('a population with %j reads %j', (inputs, shown) => {
  expect(cells(DisplayFrequencyComponent, inputs)).toEqual(shown);
});

// The last case takes name, score and class from `csa` alone, and skips the "." of the first
// transcript.
it.each([
  [{ name: 'SIFT', score: '.;.' }, []],
  [{ name: 'REVEL', score: '0.2;0.9' }, ['REVEL', '0.20', 'also 0.90']],
  [{ name: 'SIFT', score: 0, pred: 'D' }, ['SIFT', '0.0', 'D']],
  [
    { csa: { source: 'REVEL', value: '.;0.5', significance: 'Uncertain_significance' } },
    ['REVEL', 'Uncertain', '0.50'],
  ],
])('a predictor with %j reads %j', (inputs, shown) => {
  expect(cells(DisplayScoreComponent, inputs)).toEqual(shown);
});

// By the threshold alone 0.9 would be benign, being above 0.5; the second query proves that no
// benign colour is left anywhere.
it('colours a score by its classification where a threshold says otherwise', () => {
  cells(DisplayScoreComponent, { csa: { value: 0.9, significance: 'Likely_pathogenic' }, threshold_benign: 0.5 });
  expect([textOf('app-numeric-value.text-pathogenic'), textOf('.text-benign')]).toEqual([['0.90'], []]);
});
