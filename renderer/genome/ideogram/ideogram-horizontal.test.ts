/*
 * Checks the band table against the shared chromosome lengths, and that a drawing has one polygon
 * per band and places a region in proportion.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { chromosomeLength, NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import { all, first } from '../../screen.fixture';
import { HG38_CHROMOSOME_LENGTHS } from './cytobands';
import { IdeogramHorizontalComponent } from './ideogram-horizontal';

it('ends the bands of every chromosome at its length in hg38', () => {
  // Spreading a map gives its pairs in insertion order, so a wrong order fails here as much as a
  // wrong length.
  const nuclear = NUCLEAR_CHROMOSOMES.map((name) => [`chr${name}`, chromosomeLength('hg38', name)]);
  expect([...HG38_CHROMOSOME_LENGTHS]).toEqual([...nuclear, ['chrM', 16569]]);
});

it.each([
  ['1', 63, 248_956_422],
  ['chrY', 11, 57_227_415],
  ['MT', 1, 16_569],
])('draws the bands of %s, and marks its second half', (name, bands, length) => {
  const { componentRef } = TestBed.createComponent(IdeogramHorizontalComponent);
  componentRef.setInput('chromosomeName', name);
  // Half the length lies at x 500 of 1000 for any chromosome.
  componentRef.setInput('highlightRegion', { start: length / 2, end: length });
  expect(all('polygon')).toHaveLength(bands);
  expect(first('.text-region').getAttribute('transform')).toBe('translate(500)');
  expect(first('.text-region rect').getAttribute('width')).toBe('500');
});
