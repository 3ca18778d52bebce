/*
 * Checks the label for a missing plan and for an underscored one.
 */
import { expect, it } from 'vitest';
import { accountPlanLabel } from './plan-section';

it('names a plan in words', () => {
  expect([undefined, 'UNLIMITED_COMMERCIAL'].map(accountPlanLabel)).toEqual(['Free', 'Unlimited Commercial']);
});
