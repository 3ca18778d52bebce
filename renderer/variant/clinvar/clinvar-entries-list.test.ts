/*
 * Checks that the list of ClinVar conditions starts short and opens step by step, by clicking
 * through it and counting the groups and reports on screen.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { all, buttons, first, press, textOf } from '../../screen.fixture';
import { ClinvarEntriesListComponent } from './clinvar-entries-list';

it('holds back many conditions and many reports until they are asked for', () => {
  // Stars outside the scale, a missing value and zero test the display: 9 is drawn as four full
  // stars.
  const reports = [9, 3, -1, undefined, 0].map((reviewStars) => ({
    condition: 'Gout',
    interpretation: 'Benign',
    reviewStars,
  }));
  // Fifteen conditions and Gout make 16 groups, one above the limit.
  const others = Array.from({ length: 15 }, (_, index) => ({ condition: `Disease ${index}` }));
  TestBed.createComponent(ClinvarEntriesListComponent).componentRef.setInput('variantEntries', [...others, ...reports]);
  expect([all('[aria-expanded]').length, buttons('Show 1 more conditions...').length]).toEqual([15, 1]);

  // Gout comes first although it was passed in last. Three of its five reports show, so two are
  // held back.
  first('[aria-expanded]').click();
  expect(textOf('app-clinvar-entry .text-amber')).toEqual(['★★★★', '★★★☆', '☆☆☆☆']);
  press('Show 2 more reports...');
  expect(all('app-clinvar-entry')).toHaveLength(5);
  press('Expand All');
  // Fifteen single reports and the five for Gout, which is still shown in full.
  expect(all('app-clinvar-entry')).toHaveLength(20);
  press('Collapse All');
  // Collapsing closes the reports, but the sixteenth group stays on screen.
  expect([all('app-clinvar-entry').length, all('[aria-expanded]').length]).toEqual([0, 16]);
});
