import { plain } from './name-search.ts';

const wordsOf = (name: string) =>
  plain(name.replace(/\bnon-/gi, 'non'))
    .trim()
    .split(' ');

/**
 * Finds those whose whole names stand in a text. "Hypogonadotropic hypogonadism 24 without anosmia" is no anosmia, and
 * "Non-Hodgkin lymphoma" not Hodgkin's. Of two with one name the last counts.
 */
export function namesWithin<Named>(named: Iterable<readonly [name: string, one: Named]>): (text: string) => Named[] {
  const oneOf = new Map(Array.from(named, ([name, one]) => [wordsOf(name).join(' '), one]));
  return (text) => {
    const words = wordsOf(text.replace(/\b(?:with or )?without\b.*/i, ''));
    return words.flatMap((_, from) =>
      words.slice(from).flatMap((__, index) => oneOf.get(words.slice(from, from + index + 1).join(' ')) ?? []),
    );
  };
}
