/*
 * Checks the classifier on screen with two of them side by side. They start from the same
 * classification object, so a change that leaked from one to the other would show. Only the right
 * one's classification and tree are signals, which the second test changes while it is mounted.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, test } from 'vitest';
import type { Classification } from '#shared/acmg';
import { provideTooltips } from '../../frame/boot/tooltips';
import { all, first, press, textOf } from '../../screen.fixture';
import { AcmgClassifierComponent } from './acmg-classifier';

const PATHOGENIC: Classification = {
  verdict: 'Pathogenic',
  details: [
    { rule: 'PVS1', level: 'VERY_STRONG', type: 'PASS' },
    { rule: 'PM2', level: 'MODERATE', type: 'PASS' },
  ],
};

@Component({
  imports: [AcmgClassifierComponent],
  template: `
    <app-acmg-classifier id="left" [classification]="left" />
    <app-acmg-classifier id="right" [classification]="right()" [tree]="tree()" version="2019" />
  `,
})
class SideBySide {
  readonly left = PATHOGENIC;
  readonly right = signal<Classification | undefined>(PATHOGENIC);
  readonly tree = signal<string | undefined>(undefined);
}

beforeEach(() => void TestBed.configureTestingModule({ providers: [provideTooltips()] }));

test("a label switches its own classifier's criterion", () => {
  TestBed.createComponent(SideBySide);
  // The second label is PM2. Without it the right side falls from 10 points to 8, while the left
  // keeps its 10.
  all('#right label')[1]?.click();
  expect(textOf('[role=status]')).toEqual([
    'Our verdict: Pathogenic. The variant received 10 points.',
    'Our verdict: Likely_pathogenic. The variant received 8 points.',
  ]);
  expect([textOf('#left label'), textOf('#right label')]).toEqual([['PVS1', 'PM2'], ['PVS1']]);
});

test('without a classification no verdict stays, and a switch falls back', () => {
  const { right, tree } = TestBed.createComponent(SideBySide).componentInstance;
  // Index 1 is the button of the right classifier.
  press('show all criteria', 1);
  right.set(undefined);
  expect([all('#right [role=status]').length, all('#right label').length]).toEqual([0, 28]);

  // There is no state to rescore here, so the click must leave no box checked.
  first('#right label').click();
  expect(all('#right input:checked')).toEqual([]);

  // No criteria are listed for this tree with version 2019, so even showing all gives no rows.
  tree.set('oncogenicity');
  expect(all('#right label')).toEqual([]);
});
