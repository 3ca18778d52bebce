/*
 * Checks how a classification changes when one criterion is judged anew, and that the state passed
 * in is left alone.
 */
import { expect, it } from 'vitest';
import type { CriterionAssessment } from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';
import { rescore, stateOf } from './classification-state';

const met = (rule: string, level?: AcmgStrength): CriterionAssessment => ({ rule, level, type: 'PASS' });

it('a change replaces its own criterion alone, and keeps the comment unless it brings one', () => {
  // PS4 is listed twice, to show that a change replaces both entries with one.
  const [ps4, pm2] = [{ ...met('PS4', 'STRONG'), comment: 'cohort' }, met('PM2', 'MODERATE')];
  const state = stateOf({ details: [ps4, pm2, met('PS4', 'STRONG')], transcriptDetails: { geneName: 'TP53' } });
  const before = structuredClone(state);

  const weakened = rescore(state, 'PS4', met('PS4', 'SUPPORTING'));
  expect(weakened.criteria).toEqual([before.criteria[1], { ...ps4, level: 'SUPPORTING' }]);
  // Moderate PM2 gives 2 points and supporting PS4 gives 1. The transcript details go, as the
  // result is scored from the criteria alone.
  expect([weakened.points, weakened.verdict, weakened.transcriptDetails]).toEqual([
    3,
    'Uncertain_significance',
    undefined,
  ]);
  const byHand = { ...state, verdict: 'Pathogenic', points: 12, score: 0.9 } as const;
  const commented = { ...ps4, comment: '' };
  // Type and level are unchanged, so the verdict picked by hand stays. The empty comment counts as
  // given and replaces "cohort".
  expect(rescore(byHand, 'PS4', commented)).toEqual({ ...byHand, criteria: [before.criteria[1], commented] });
  expect(rescore(state, 'BS1', met('BS1'), 'STRONG').criteria[3]).toEqual(met('BS1', 'STRONG'));
  expect(rescore(undefined, 'PS4', ps4)).toBe(undefined);
  expect(state).toEqual(before);
});
