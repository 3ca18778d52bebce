/*
 * Checks the refinement functions against the sample criteria, from single edits up to the
 * verdict. Each scoring case is a list of steps folded over the automated criteria, so it starts
 * from the same state whatever ran before.
 */
import { expect, it } from 'vitest';
import { verdictPoints } from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';
import {
  addEvidence,
  appliedText,
  AUTOMATED_CRITERIA,
  groupCriteria,
  pointsOf,
  type RefinementCriterion,
  strengthChoices,
  toggleApplied,
  totalPoints,
  VERDICT_NAMES,
} from './refinement';

type Criteria = readonly RefinementCriterion[];
/**
 * Builds a step that waits for the list, so that a case can name its edits in order without
 * holding any criteria.
 */
const change = (id: string, to: (criterion: RefinementCriterion) => RefinementCriterion) => (criteria: Criteria) =>
  criteria.map((one) => (one.id === id ? to(one) : one));
const toggle = (id: string) => change(id, toggleApplied);
const set = (id: string, userStrength: AcmgStrength) => change(id, (one) => ({ ...one, userStrength }));

// Each row holds text, points, verdict and steps. Toggling BP4 on gives it the fallback strength
// Supporting: 11 - 1 = 10. In the last row PS2 is added, switched off and added again, which must
// end at 11 + 4 = 15 with a single PS2.
it.each<[string, number, string, ((criteria: Criteria) => Criteria)[]]>([
  ['PVS1, PM2, PP3', 11, 'Pathogenic', []],
  ['PM2, PP3', 3, 'VUS', [toggle('PVS1')]],
  ['PVS1, PM2, PP3', 11, 'Pathogenic', [toggle('PVS1'), toggle('PVS1')]],
  ['PVS1, PM2, PP3, BP4_Supporting', 10, 'Pathogenic', [toggle('BP4')]],
  ['PVS1_Strong, PM2, PP3', 7, 'Likely Pathogenic', [set('PVS1', 'STRONG')]],
  ['PVS1, PM2_VeryStrong, PP3', 17, 'Pathogenic', [set('PM2', 'VERY_STRONG')]],
  ['BP4_Stand-alone', -8, 'Benign', [toggle('PVS1'), toggle('PM2'), toggle('PP3'), set('BP4', 'STAND_ALONE')]],
  ['', 0, 'VUS', [toggle('PVS1'), toggle('PM2'), toggle('PP3')]],
  [
    'PVS1, PM2, PP3, PS2',
    15,
    'Pathogenic',
    [(all) => addEvidence(all, 'PS2'), toggle('PS2'), (all) => addEvidence(all, 'PS2')],
  ],
])('"%s" makes %d points, %s', (text, sum, verdict, steps) => {
  const criteria = steps.reduce<Criteria>((before, step) => step(before), AUTOMATED_CRITERIA);
  expect([appliedText(criteria), totalPoints(criteria), VERDICT_NAMES[verdictPoints(totalPoints(criteria))]]).toEqual([
    text,
    sum,
    verdict,
  ]);
});

it('offers strengths with their points, and counts 0 for what is not applied', () => {
  const offered = AUTOMATED_CRITERIA.map((one) => strengthChoices(one).map(({ name, points }) => `${name} ${points}`));
  expect(offered[0]).toEqual(['Very Strong 8', 'Strong 4', 'Moderate 2', 'Supporting 1']);
  // BP4 is fourth in the list; as a benign criterion it starts at Stand-alone, and its points are
  // negative.
  expect(offered[3]).toEqual(['Stand-alone -8', 'Strong -4', 'Moderate -2', 'Supporting -1']);
  expect(AUTOMATED_CRITERIA.map(pointsOf)).toEqual([8, 2, 1, 0]);
});

it.each([
  ['Pathogenicity', 'Pathogenic Criteria: PVS1 PM2 PP3 PP1; Benign Criteria: BP4'],
  ['Type', 'Computational: PP3 BP4; Population: PM2; Segregation: PP1; Variant: PVS1'],
] as const)('groups by %s', (groupBy, expected) => {
  // PP1 is appended last, which shows that members keep the list's order while the groups by type
  // are sorted by name.
  const groups = groupCriteria(addEvidence(AUTOMATED_CRITERIA, 'PP1'), groupBy);
  expect(groups.map(({ name, criteria }) => `${name}: ${criteria.map(({ id }) => id).join(' ')}`).join('; ')).toBe(
    expected,
  );
});
