// Of several words in one cell, the gravest decides whether a filter may exclude it: "not intronic" keeps a splice
// variant, and "not benign" what another laboratory calls pathogenic.
import { CONSEQUENCE_TERMS } from './consequence-terms.ts';

/** In the spelling of `folded`. Whatever is not named here, such as "benign" or "other", comes last. */
export const GRAVEST_FIRST = {
  consequence: CONSEQUENCE_TERMS.flatMap(({ spellings }) => spellings).map((term) => term.toLowerCase()),
  significance: [
    'pathogenic',
    'likely_pathogenic',
    'established_risk_allele',
    'likely_risk_allele',
    'conflicting_classifications_of_pathogenicity',
    'conflicting_interpretations_of_pathogenicity',
    'uncertain_significance',
    'uncertain_risk_allele',
    'risk_factor',
    'drug_response',
    'association',
    'affects',
    'protective',
  ],
} as const satisfies Record<string, readonly string[]>;

/** Stands before the class in a cell if it may be that of another allele at the same place. */
export const PERHAPS_ANOTHERS = "perhaps another allele's";
