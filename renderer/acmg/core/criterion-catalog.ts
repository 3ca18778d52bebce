/*
 * Looks up criteria by tree, version and rule, and splits a written code into its rule and
 * strength.
 */
import { ACMG_CRITERIA, type AcmgCriterion, findByRule } from '#shared/acmg';
import { AcmgStrength, memberFor } from '#shared/enumerations';

export interface ParsedCriterium {
  criterium?: AcmgCriterion;
  level?: AcmgStrength;
  text: string;
}

export function getAllCriteria(): AcmgCriterion[] {
  // A new array, so callers may sort it, but the criteria in it are shared.
  return [...ACMG_CRITERIA];
}

export function getCriteria(treeId: string, version: string): AcmgCriterion[] {
  return ACMG_CRITERIA.filter((criterion) => criterion.treeId === treeId && criterion.version === version);
}

export function getCriterion(treeId: string, version: string, rule: string): AcmgCriterion | undefined {
  return getCriteria(treeId, version).find((criterion) => criterion.rule === rule);
}

/** Reads "PM2" or "PM2_SUPPORTING". Rules and strengths may both hold a "_", so the longest rule that fits counts. */
export function parseCriterium(code: string): ParsedCriterium {
  // The added "_" makes only whole parts fit: "PM22_" does not start with "PM2_".
  const fitting = ACMG_CRITERIA.map(({ rule }) => rule).filter((rule) => `${code}_`.startsWith(`${rule}_`));
  // Without a fitting rule, the text before the first "_" is taken.
  const [rule = code.split('_')[0] ?? ''] = fitting.sort((one, other) => other.length - one.length);
  const strength = code.slice(rule.length + 1);
  if (!rule && !strength) throw new Error(`Invalid ACMG criteria format for ${code}`);
  const criterium = findByRule(rule);
  // Only a missing strength falls back to the rule's default, an unknown one gives undefined.
  const level = strength ? memberFor(AcmgStrength, strength.toUpperCase()) : criterium?.level;
  return { criterium, level, text: code };
}
