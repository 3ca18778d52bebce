/*
 * Renders the row of one met criterion for each case, compares the strengths in its list, then
 * switches the criterion off and compares the report. A star in the expected options marks the
 * criterion's own default strength.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, test, vi } from 'vitest';
import { findByRule } from '#shared/acmg';
import { provideTooltips } from '../../frame/boot/tooltips';
import { first, textOf } from '../../screen.fixture';
import { AcmgCriteriumComponent } from './acmg-criterium';

beforeEach(() => void TestBed.configureTestingModule({ providers: [provideTooltips()] }));

test.each([
  ['BS1', 'MODERATE', 'MODERATE', 'SUPPORTING MODERATE STRONG*'],
  ['PM3', 'VERY_STRONG', 'VERY_STRONG', 'SUPPORTING MODERATE* VERY_STRONG'],
  ['B1', undefined, 'STAND_ALONE', 'SUPPORTING MODERATE STRONG STAND_ALONE*'],
])('%s at %s is offered and reported as %s', (rule, level, shown, options) => {
  const reported = vi.fn();
  TestBed.createComponent(AcmgCriteriumComponent, {
    bindings: [
      inputBinding('criterium', () => findByRule(rule)),
      inputBinding('assasement', () => ({ rule, level, type: 'PASS', comment: 'why' })),
      outputBinding('levelChanged', reported),
    ],
  });
  expect(textOf('option').join(' ')).toBe(options);
  // The row starts as PASS, so one click unchecks the switch and reports NOT_MET. For B1 no level
  // was given, so the default STAND_ALONE is selected and reported.
  first('input').click();
  expect(reported.mock.calls).toEqual([[{ rule, level: shown, type: 'NOT_MET', comment: 'why' }]]);
});
