// The criteria of one variant, as annotation assigned them and as an expert refines them.
import { countPoints, points } from '#shared/acmg';
import type { AcmgStrength, PathogenicityLevel } from '#shared/enumerations';

/**
 * What annotation assigned is kept beside what the expert chose, so a change can be recognised and
 * undone. Only userStrength takes part in the score.
 */
export interface RefinementCriterion {
  /**
   * Must be unique within a list, since edits find their criterion by it. It is also the code that
   * is scored and printed.
   */
  id: string;
  /**
   * Decides the group and the strongest strength on offer. It is not passed on for scoring, which
   * sees only the id and the strength.
   */
  category: 'Pathogenic' | 'Benign';
  evidenceCategory: 'Variant' | 'Population' | 'Computational' | 'Segregation';
  /** Absent where annotation did not apply the criterion. */
  automatedStrength?: AcmgStrength;
  /** Absent while the criterion does not count. */
  userStrength?: AcmgStrength;
  evidence: readonly { label: string; value: string; highlight?: boolean }[];
  userNotes?: string;
}

export type Grouping = 'Pathogenicity' | 'Type';

/**
 * Also the source of the suffixes in appliedText, which removes the spaces: "Very Strong" becomes
 * PM2_VeryStrong.
 */
export const STRENGTH_NAMES: Record<AcmgStrength, string> = {
  SUPPORTING: 'Supporting',
  MODERATE: 'Moderate',
  STRONG: 'Strong',
  VERY_STRONG: 'Very Strong',
  STAND_ALONE: 'Stand-alone',
};

export const VERDICT_NAMES: Record<PathogenicityLevel, string> = {
  Pathogenic: 'Pathogenic',
  Likely_pathogenic: 'Likely Pathogenic',
  Uncertain_significance: 'VUS',
  Likely_benign: 'Likely Benign',
  Benign: 'Benign',
};

/**
 * Starts the expert's strength at the automated one, so a fresh criterion counts and is not marked
 * as modified. The type demands an automated strength and refuses a separate userStrength.
 */
const assigned = (
  criterion: Omit<RefinementCriterion, 'userStrength'> & { automatedStrength: AcmgStrength },
): RefinementCriterion => ({ ...criterion, userStrength: criterion.automatedStrength });

/**
 * The order here is the order in the applied text and within each group. BP4 is written without
 * the helper because it has neither strength: it is listed, counts 0 and is unmodified.
 */
export const AUTOMATED_CRITERIA: readonly RefinementCriterion[] = [
  assigned({
    id: 'PVS1',
    category: 'Pathogenic',
    evidenceCategory: 'Variant',
    automatedStrength: 'VERY_STRONG',
    evidence: [
      { label: 'Variant Type', value: 'Frameshift insertion', highlight: true },
      { label: 'Gene Constraint (pLI)', value: '0.98' },
      { label: 'Disease Mechanism', value: 'Loss of Function established' },
      { label: 'NMD predicted', value: 'Yes' },
    ],
  }),
  assigned({
    id: 'PM2',
    category: 'Pathogenic',
    evidenceCategory: 'Population',
    automatedStrength: 'MODERATE',
    evidence: [
      { label: 'gnomAD v4 Allele Freq', value: '0.00000', highlight: true },
      { label: 'Max Subpop AF', value: '0.00000' },
      { label: 'Total Allele Count', value: '0 / 1,452,398' },
    ],
  }),
  assigned({
    id: 'PP3',
    category: 'Pathogenic',
    evidenceCategory: 'Computational',
    automatedStrength: 'SUPPORTING',
    evidence: [
      { label: 'REVEL Score', value: '0.92', highlight: true },
      { label: 'CADD Phred', value: '32.4' },
      { label: 'SpliceAI', value: '0.01' },
      { label: 'PhyloP', value: '7.8' },
    ],
  }),
  {
    id: 'BP4',
    category: 'Benign',
    evidenceCategory: 'Computational',
    evidence: [
      { label: 'REVEL Score', value: '0.92' },
      { label: 'CADD Phred', value: '32.4' },
    ],
  },
];

/**
 * Each key must equal the id inside its entry: addEvidence looks up by the key and then searches
 * the list for that same code.
 */
export const CLINICAL_EVIDENCE = {
  PS2: assigned({
    id: 'PS2',
    category: 'Pathogenic',
    evidenceCategory: 'Segregation',
    automatedStrength: 'STRONG',
    evidence: [
      { label: 'Inheritance', value: 'De novo', highlight: true },
      { label: 'Parental Status', value: 'Confirmed via trio exome' },
    ],
  }),
  PP1: assigned({
    id: 'PP1',
    category: 'Pathogenic',
    evidenceCategory: 'Segregation',
    automatedStrength: 'SUPPORTING',
    evidence: [
      { label: 'Affected Relatives', value: '4 individuals', highlight: true },
      { label: 'LOD Score', value: '1.25' },
    ],
  }),
};

/**
 * Only a criterion with a strength is passed as PASS. The others stay in the list with an empty
 * type and add nothing to the sum.
 */
const assessmentOf = ({ id, userStrength }: RefinementCriterion) => ({
  rule: id,
  level: userStrength,
  type: userStrength ? ('PASS' as const) : ('' as const),
});

export function pointsOf(criterion: RefinementCriterion): number {
  return points(assessmentOf(criterion));
}

export function totalPoints(criteria: readonly RefinementCriterion[]): number {
  return countPoints(criteria.map(assessmentOf));
}

/**
 * True as well for a criterion the expert switched off, since undefined differs from its automated
 * strength, and for BP4 once it is applied.
 */
export function isModified({ automatedStrength, userStrength }: RefinementCriterion): boolean {
  return userStrength !== automatedStrength;
}

/** Strongest first, each with what it would count. */
export function strengthChoices(criterion: RefinementCriterion) {
  const strongest = criterion.category === 'Pathogenic' ? 'VERY_STRONG' : 'STAND_ALONE';
  // Each strength is tried on a copy and scored, so the points shown are those the total would
  // gain, sign included: 8, 4, 2, 1 for PVS1 and -8, -4, -2, -1 for BP4.
  return ([strongest, 'STRONG', 'MODERATE', 'SUPPORTING'] as const).map((strength) => ({
    strength,
    name: STRENGTH_NAMES[strength],
    points: pointsOf({ ...criterion, userStrength: strength }),
  }));
}

/** The codes that count, with their strength where the expert changed it. */
export function appliedText(criteria: readonly RefinementCriterion[]): string {
  return criteria
    .flatMap((criterion) => {
      const { id, userStrength } = criterion;
      if (!userStrength) return [];
      // PVS1 at its automated strength prints as "PVS1", and lowered to Strong as "PVS1_Strong".
      return isModified(criterion) ? `${id}_${STRENGTH_NAMES[userStrength].replaceAll(' ', '')}` : id;
    })
    .join(', ');
}

/**
 * Switching back on restores the automated strength, not the expert's last one: PVS1 set to
 * Strong, then toggled off and on, is Very Strong again. Without an automated strength it becomes
 * Supporting.
 */
export function toggleApplied(criterion: RefinementCriterion): RefinementCriterion {
  const { userStrength, automatedStrength = 'SUPPORTING' } = criterion;
  return { ...criterion, userStrength: userStrength ? undefined : automatedStrength };
}

export function addEvidence(
  criteria: readonly RefinementCriterion[],
  code: keyof typeof CLINICAL_EVIDENCE,
): readonly RefinementCriterion[] {
  const added = CLINICAL_EVIDENCE[code];
  if (!criteria.some(({ id }) => id === code)) return [...criteria, added];
  // A code already listed keeps its place and notes and gets its assigned strength back, even if
  // it was switched off or changed.
  return criteria.map((one) => (one.id === code ? { ...one, userStrength: added.userStrength } : one));
}

export function groupCriteria(criteria: readonly RefinementCriterion[], groupBy: Grouping) {
  // By type, groups arise from the criteria present and are sorted by name. By pathogenicity the
  // order is fixed, Pathogenic first, whatever the order of the list.
  const groups =
    groupBy === 'Type'
      ? [...Map.groupBy(criteria, ({ evidenceCategory }) => evidenceCategory)].sort(([a], [b]) => a.localeCompare(b))
      : (['Pathogenic', 'Benign'] as const).map(
          (wanted) => [`${wanted} Criteria`, criteria.filter(({ category }) => category === wanted)] as const,
        );
  // Matters for the fixed pair, where one side may have no members; groupBy itself creates no
  // empty groups.
  return groups.filter(([, members]) => members.length > 0).map(([name, members]) => ({ name, criteria: members }));
}
