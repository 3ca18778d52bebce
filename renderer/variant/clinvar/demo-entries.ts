/*
 * Builds a fixed list of entries from compact rows, once, when the module loads. Each row is read
 * by position, and the submitter is numbered by the row's place, so the two otherwise equal
 * practice guideline rows still differ. The stars are written out and not worked out from the
 * status, and the rows are not sorted.
 */
import type { ClinvarEntry } from './clinvar-entries';

/**
 * Shared by four rows, so that grouping by condition has a group of several entries.
 */
const SYNDROME = 'Hereditary breast and ovarian cancer syndrome';
const BRCA1 = 'BRCA1-related breast and ovarian cancer';
const SINGLE = 'criteria provided, single submitter';
/**
 * A note of several sentences, against the short one of a later row; rows without a note leave the
 * comment undefined.
 */
const FOUNDER =
  'This founder variant is well studied. It has been seen in many affected families and segregates with the disease. Functional studies show that the protein is lost.';

// prettier-ignore
const ROWS = [
  ['Pathogenic', SYNDROME, 'criteria provided, multiple submitters, no conflicts', 3, 'VCV000018788', '2022-03-01', FOUNDER],
  ['Pathogenic', BRCA1, 'practice guideline', 4, 'VCV000055437', '2020-11-10'],
  ['Likely Pathogenic', SYNDROME, 'no assertion criteria provided', 0, 'VCV000999992', '2020-01-20'],
  ['Pathogenic', SYNDROME, SINGLE, 1, 'VCV000999993', '2021-05-10'],
  ['Pathogenic', BRCA1, 'practice guideline', 4, 'VCV000055437', '2020-11-10'],
  ['Variant of Uncertain Significance', SYNDROME, SINGLE, 1, 'VCV000432109', '2019-05-12', 'Short comment.'],
  ['Conflicting interpretations of pathogenicity', 'Breast-ovarian cancer, familial 1', 'conflicting interpretations', 0, 'VCV000000123', '2022-01-05'],
] as const;

/** Invented, for the test bench. */
export const DEMO_CLINVAR_ENTRIES: readonly ClinvarEntry[] = ROWS.map(
  ([interpretation, condition, reviewStatus, reviewStars, accession, lastEvaluated, comment], index) => ({
    interpretation,
    condition,
    reviewStatus,
    reviewStars,
    accession,
    lastEvaluated,
    comment,
    submitter: `Example Laboratory ${index + 1}`,
  }),
);
