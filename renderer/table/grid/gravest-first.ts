import { folded } from '#shared/folded';
import { GRAVEST_FIRST, PERHAPS_ANOTHERS } from '#shared/gravest-first';

/** The comma in "Pathogenic,_low_penetrance" is part of the term. */
const TERM_BREAK = /[&|,](?![_ ]low[_ ]penetrance)[_ ]?/;

/**
 * ClinVar's words on a variant, from all laboratories, as a reader needs them who may see the first one only:
 * "not_provided&pathogenic" as "pathogenic&not_provided".
 */
export function gravestFirst(words: string, joint = TERM_BREAK.exec(words)?.[0]): string {
  const order: readonly string[] = GRAVEST_FIRST.significance;
  const rank = (term: string) => {
    // What is cut off must not be the doubt.
    if (term.toLowerCase() === PERHAPS_ANOTHERS) return -1;
    const places = folded(term)
      .split(/[/,]/)
      .map((one) => order.indexOf(one));
    return Math.min(...places.map((place) => (place === -1 ? order.length : place)));
  };
  const terms = new Set(words.split(TERM_BREAK).filter(Boolean));
  return [...terms].sort((a, b) => rank(a) - rank(b)).join(joint);
}
