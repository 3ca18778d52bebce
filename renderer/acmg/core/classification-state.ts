import {
  type Classification,
  type ClassificationState,
  countPoints,
  type CriterionAssessment,
  DEFAULT_ACMG_TREE,
  DEFAULT_ACMG_VERSION,
  scored,
} from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';
import { getCriteria } from './criterion-catalog';

export function assessmentOf(criteria: readonly CriterionAssessment[], rule: string): CriterionAssessment | undefined {
  return criteria.find((assessment) => assessment.rule === rule);
}

const isEvaluated = ({ type }: Partial<CriterionAssessment> = {}) => !!type && type !== 'NOT_EVALUATED';

/** Says how much a verdict rests on, of the usual criteria. */
export function evaluatedText(criteria: readonly CriterionAssessment[]): string {
  const all = getCriteria(DEFAULT_ACMG_TREE, DEFAULT_ACMG_VERSION);
  const evaluated = all.filter(({ rule }) => isEvaluated(assessmentOf(criteria, rule)));
  return `${evaluated.length} of ${all.length} criteria evaluated`;
}

/** Its own verdict and points stand, whatever its criteria add up to, until one of them is changed. */
export function stateOf(classification: Classification = {}): ClassificationState {
  const criteria = (classification.details ?? []).map(({ rule, level, comment, type }) => ({
    rule,
    level,
    comment,
    type,
  }));
  return {
    criteria,
    points: classification.points ?? countPoints(criteria),
    verdict: classification.verdict ?? 'Uncertain_significance',
    score: classification.score ?? 0,
    transcriptDetails: classification.transcriptDetails,
  };
}

/** What counts for the verdict. */
const metLevel = ({ type, level }: Partial<CriterionAssessment> = {}) => type === 'PASS' && level;

/** A comment alone judges nothing. */
export function isJudgement(change: CriterionAssessment, before: CriterionAssessment | undefined): boolean {
  return metLevel(change) !== metLevel(before);
}

type Rescoring = [rule: string, change: Partial<CriterionAssessment>, defaultLevel?: AcmgStrength];

/**
 * The state after a change of one criterion, which moves to the end. A change without a comment keeps the stored one, and a
 * comment alone keeps the verdict, which may have been picked by hand.
 */
export function rescore(state: ClassificationState, ...step: Rescoring): ClassificationState;
export function rescore(state: ClassificationState | undefined, ...step: Rescoring): ClassificationState | undefined;
export function rescore(state: ClassificationState | undefined, ...[rule, change, defaultLevel]: Rescoring) {
  if (!state) return undefined;
  const stored = assessmentOf(state.criteria, rule);
  const level = stored ? change.level : (change.level ?? defaultLevel);
  const comment = change.comment ?? stored?.comment;
  const changed = {
    rule,
    ...(level && { level }),
    ...(change.type !== undefined && { type: change.type }),
    ...(comment !== undefined && { comment }),
  };
  const criteria = [...state.criteria.filter((assessment) => assessment.rule !== rule), changed];
  return isJudgement(changed, stored) ? scored(criteria) : { ...state, criteria };
}
