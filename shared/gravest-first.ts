// Of several words in one cell, the gravest decides whether a filter may exclude it: "not intronic" keeps a splice
// variant, and "not benign" what another laboratory calls pathogenic.
import { CONSEQUENCE_TERMS } from './consequence-terms.ts';
import { folded } from './folded.ts';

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

/** Of items that are already `folded`. */
export function gravestOf(fact: keyof typeof GRAVEST_FIRST, items: readonly string[]): string[] {
  const words: readonly string[] = GRAVEST_FIRST[fact];
  const place = (item: string) => (words.includes(item) ? words.indexOf(item) : Infinity);
  const first = Math.min(...items.map(place));
  return items.filter((item) => place(item) === first);
}

/** The comma in "Pathogenic,_low_penetrance" is part of the term. */
const TERM_BREAK = /[&|,](?![_ ]low[_ ]penetrance)[_ ]?/;

/**
 * ClinVar's words on a variant, from all laboratories, as a reader needs them who may see the first one only:
 * "not_provided&pathogenic" as "pathogenic&not_provided".
 */
export function gravestFirst(words: string, joint = TERM_BREAK.exec(words)?.[0]): string {
  const order: readonly string[] = GRAVEST_FIRST.significance;
  const rank = (term: string) => {
    const places = folded(term)
      .split(/[/,]/)
      .map((one) => order.indexOf(one));
    return Math.min(...places.map((place) => (place === -1 ? order.length : place)));
  };
  const terms = new Set(words.split(TERM_BREAK).filter(Boolean));
  return [...terms].sort((a, b) => rank(a) - rank(b)).join(joint);
}
