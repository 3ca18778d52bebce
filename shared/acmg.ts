// What assessed criteria add up to, on the point scale of Tavtigian et al. (2020). Page and service count alike.
import { CLASSIFICATION_TREES, type CriterionDefinition } from '#shared/acmg-trees';
import { AcmgStrength, type ClassificationType, type PathogenicityLevel } from '#shared/enumerations';

export interface AcmgCriterion {
  rule: string;
  treeId: string;
  version: string;
  /** The default strength. */
  level: AcmgStrength;
  significance: CriterionDefinition['significance'];
  description: string;
  /** Ascending. */
  possibleLevels: readonly AcmgStrength[];
}

export interface CriterionAssessment {
  rule: string;
  level?: AcmgStrength;
  /** Only "PASS" is met. A saved criterion that had no type has the empty one. */
  type?: ClassificationType | '';
  comment?: string;
}

export interface ClassifiedTranscript {
  geneName?: string;
  inheritanceMode?: string;
  hgncId?: number;
  transcript?: string;
  hgvsCoding?: string;
  hgvsProtein?: string;
  effectTypes?: string[];
}

/** What the service's classification and a saved one have in common. */
export interface Classification {
  verdict?: PathogenicityLevel;
  points?: number;
  /** The posterior probability of pathogenicity. */
  score?: number;
  summary?: string;
  details?: CriterionAssessment[];
  transcriptDetails?: ClassifiedTranscript;
}

export interface VariantClassification extends Required<Classification> {
  /** The codes of the met criteria, for `parseCriterium`. */
  classification: string[];
  /** Names the guideline and says how many of its criteria were evaluated. */
  classificationLabel: string;
  classificationTree: string;
  classificationVersion: string;
}

export interface ClassificationState {
  criteria: CriterionAssessment[];
  points: number;
  verdict: PathogenicityLevel;
  score: number;
  transcriptDetails?: ClassifiedTranscript;
}

export const DEFAULT_ACMG_TREE = 'germline';
export const DEFAULT_ACMG_VERSION = '2019';

const STRENGTH_POINTS = new Map<AcmgStrength | undefined, number>([
  ['SUPPORTING', 1],
  ['MODERATE', 2],
  ['STRONG', 4],
  ['VERY_STRONG', 8],
  ['STAND_ALONE', 8],
]);
const ODDS_OF_EIGHT_POINTS = 350;
const PRIOR_PROBABILITY = 0.1;

const strengthPoints = (level: AcmgStrength | undefined) => STRENGTH_POINTS.get(level) ?? 0;

function offeredLevels({ minPoints, maxPoints, defaultLevel }: CriterionDefinition): AcmgStrength[] {
  const bound = Math.max(-minPoints, maxPoints, 1);
  const highest = defaultLevel === 'STAND_ALONE' ? defaultLevel : 'VERY_STRONG';
  return (['SUPPORTING', 'MODERATE', 'STRONG', highest] as const).filter((level) => strengthPoints(level) <= bound);
}

export const ACMG_CRITERIA: readonly AcmgCriterion[] = CLASSIFICATION_TREES.flatMap(({ treeId, version, criteria }) =>
  criteria.map((definition) => ({
    rule: definition.id,
    treeId,
    version,
    level: definition.defaultLevel,
    significance: definition.significance,
    description: definition.description,
    possibleLevels: offeredLevels(definition),
  })),
);

/** In whichever tree has it first. */
export function findByRule(rule: string): AcmgCriterion | undefined {
  return ACMG_CRITERIA.find((criterion) => criterion.rule === rule);
}

/** An unknown rule or strength scores 0. */
export function points({ rule, level, type }: CriterionAssessment): number {
  const criterion = findByRule(rule);
  const weight = strengthPoints(level);
  if (type !== 'PASS' || !criterion || !weight) return 0;
  return criterion.significance === 'Pathogenic' ? weight : -weight;
}

export function countPoints(assessments: readonly CriterionAssessment[]): number {
  return assessments.reduce((total, assessment) => total + points(assessment), 0);
}

export function verdictPoints(total: number): PathogenicityLevel {
  if (total < -6) return 'Benign';
  if (total <= -1) return 'Likely_benign';
  if (total > 9) return 'Pathogenic';
  return total > 5 ? 'Likely_pathogenic' : 'Uncertain_significance';
}

export function countProbability(assessments: readonly CriterionAssessment[]): number {
  const odds = ODDS_OF_EIGHT_POINTS ** (countPoints(assessments) / 8);
  return (odds * PRIOR_PROBABILITY) / ((odds - 1) * PRIOR_PROBABILITY + 1);
}

export function scored(criteria: CriterionAssessment[]): ClassificationState {
  const total = countPoints(criteria);
  return { criteria, points: total, verdict: verdictPoints(total), score: countProbability(criteria) };
}
