/*
 * Pins down the scoring of criteria: points for one assessment, the verdict for a total, and the
 * probability for a list.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { countProbability, type CriterionAssessment, points, verdictPoints } from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';

const met = (rule: string, level?: AcmgStrength): CriterionAssessment => ({ rule, level, type: 'PASS' });

test('only a met criterion with a known rule and strength scores', () => {
  // "constructor" is a name that every plain object inherits, so a careless lookup would find
  // something for it. `JSON.parse` returns `any`, which lets the invalid level past the compiler.
  const cases: [CriterionAssessment, number][] = [
    [met('PVS1', 'VERY_STRONG'), 8],
    [met('PP1', 'STRONG'), 4],
    [met('O1', 'STAND_ALONE'), 8],
    [met('B1', 'STAND_ALONE'), -8],
    [met('BP4', 'MODERATE'), -2],
    [met('BS1'), 0],
    [met('pvs1', 'STRONG'), 0],
    [met('constructor', 'STRONG'), 0],
    [JSON.parse('{"rule": "BS1", "type": "PASS", "level": "constructor"}'), 0],
    [{ rule: 'PS1', level: 'STRONG' }, 0],
    [{ rule: 'BS1', level: 'STRONG', type: 'EXCLUDED' }, 0],
  ];
  for (const [assessment, expected] of cases) assert.equal(points(assessment), expected, JSON.stringify(assessment));
});

test('verdicts change at their borders, and the probability follows the points', () => {
  // Halves probe the borders: 5 is still uncertain and 5.5 likely pathogenic, while -6 is likely
  // benign and -6.5 benign.
  for (const [verdict, totals] of Object.entries({
    Benign: [-7, -6.5],
    Likely_benign: [-6, -1],
    Uncertain_significance: [-0.5, 0, 5],
    Likely_pathogenic: [5.5, 6, 9],
    Pathogenic: [9.5, 10],
  })) {
    for (const total of totals) assert.equal(verdictPoints(total), verdict, String(total));
  }
  // The totals are 0, -4 and 10; without evidence the probability is 0.1.
  const lists = [[], [met('BS1', 'STRONG')], [met('PVS1', 'VERY_STRONG'), met('PM2', 'MODERATE')]];
  assert.deepEqual(
    lists.map((list) => countProbability(list).toFixed(4)),
    ['0.1000', '0.0059', '0.9941'],
  );
});
