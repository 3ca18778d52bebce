/*
 * Drives the variants table as a user would, by pressing buttons and scrolling, and reads back
 * which positions are drawn. Row n has position n, so the expected numbers name the rows
 * themselves.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, test } from 'vitest';
import { all, first, press, textOf } from '../../screen.fixture';
import { ClinvarVariantsTable } from './clinvar-variants-table';

/**
 * Positions 1 and 2 are `LP` and the others `P`; even positions are missense, odd ones splice.
 */
function showRows(length: number) {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  const { componentRef } = TestBed.createComponent(ClinvarVariantsTable);
  const rows = Array.from({ length }, (_, index) => ({
    chr: '1',
    pos: index + 1,
    ref: 'A',
    alt: 'C',
    variationId: index,
    clinicalSignificanceGuessed: index < 2 ? 'LP' : 'P',
    annotation: index % 2 ? 'missense' : 'splice',
  }));
  componentRef.setInput('clinvarData', rows);
  return componentRef;
}

const drawn = () => textOf('[data-mark=locus]').map((text) => Number(text.split('-')[1]));
/**
 * The property is defined on the element, so the value holds without any layout. It is then fixed:
 * a second call with another value on the same element throws.
 */
const scrollTo = (value: number) =>
  Object.defineProperty(first('[role=rowgroup]'), 'scrollTop', { value }).dispatchEvent(new Event('scroll'));

test('only the rows in sight are drawn, also after the list has shrunk or been away', () => {
  showRows(1000);
  scrollTo(5800);
  // 5800 / 58 puts 100 rows above the view. Less 5 that is index 95, position 96, and the end at
  // 100 + 11 + 5 = 116 leaves 21 rows.
  expect([drawn()[0], drawn().length]).toEqual([96, 21]);

  press('Likely P.');
  expect(drawn()).toEqual([1, 2]);
  press('Benign');
  press('Likely P.');
  expect(textOf('[role=status]')).toEqual(['No matching variants found.']);
  press('Benign');
  expect(drawn()[0]).toBe(1);
});

test("an input resets its own filter and leaves the user's others", () => {
  const table = showRows(4);
  table.setInput('significanceFilterInput', 'LP');
  press('Pathogenic');
  table.setInput('effectFilterInput', 'missense');
  table.setInput('significanceFilterInput', 'LP');
  // Row 4 is `P`, so its presence shows that the user's own chip outlived both inputs.
  expect(drawn()).toEqual([2, 4]);

  // No row has this term, and it can still be taken off.
  table.setInput('effectFilterInput', 'nonsense');
  press('1 selected');
  all('label')
    .find((label) => label.textContent.includes('nonsense'))
    ?.click();
  expect(drawn()).toEqual([1, 2, 3, 4]);
});

test('a second click on a heading turns the order round', () => {
  showRows(3);
  press('Position ↕');
  press('Position ↑');
  expect(drawn()).toEqual([3, 2, 1]);
  press('Effect ↕');
  // Rows 1 and 3 tie on splice and stand in the order of the data, not in the reversed order shown
  // before.
  expect(drawn()).toEqual([2, 1, 3]);
});
