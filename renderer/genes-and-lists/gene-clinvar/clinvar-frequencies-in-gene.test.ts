/*
 * Draws the chart from its default sample counts, so the figures expected here change with them.
 */
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { all, first, textOf } from '../../screen.fixture';
import { ClinvarFrequenciesInGene } from './clinvar-frequencies-in-gene';

test('a line stands where a bar of its value ends, and a threshold of 0 is drawn', () => {
  TestBed.createComponent(ClinvarFrequenciesInGene).componentRef.setInput('thresholdFreq', 0);
  const lines = all('.border-t.border-dashed').map((line) => `${line.textContent.trim()}@${line.style.bottom}`);
  // The line for 1 has no label: it stands 2% above that for 0, less than a label's height of 5%.
  expect(lines).toEqual(['10k@100%', '1k@75%', '100@50%', '10@25%', '@2%', '0@0%']);
  expect(first('[aria-label="VUS, 0.03 - 0.1: 10"]').style.height).toBe('25%');
  expect(textOf('.border-accent')).toEqual(['Threshold 0']);
  expect(textOf('p').at(-1)).toBe('Total Variants: 18,154 • Threshold Value: 0');
});
