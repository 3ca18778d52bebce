/** The lower, the better. */
export const RANKS = { name: 0, synonym: 1, beginning: 2, wordsInName: 3, wordsInSynonym: 4 };

export interface Match<Term> {
  term: Term;
  rank: number;
}

/** Finds the terms that have all words of a text in their name or in one synonym. Of equal matches the shorter leads. */
export function nameSearch<Term extends { name: string; synonyms?: string[] }>(terms: Iterable<Term>) {
  const entries = [...terms]
    .sort((a, b) => a.name.length - b.name.length)
    .map((term) => ({ term, name: plain(term.name), synonyms: term.synonyms?.map(plain) ?? [] }));

  return (text: string): Match<Term>[] => {
    const wanted = plain(text);
    const words = wanted.split(' ');
    const hasWords = (name: string) => words.every((word) => name.includes(word));

    function rankOf({ name, synonyms }: (typeof entries)[number]): number {
      if (name === wanted) return RANKS.name;
      if (synonyms.includes(wanted)) return RANKS.synonym;
      if (name.startsWith(wanted)) return RANKS.beginning;
      return hasWords(name) ? RANKS.wordsInName : RANKS.wordsInSynonym;
    }

    const matching = wanted ? entries.filter(({ name, synonyms }) => hasWords(name) || synonyms.some(hasWords)) : [];
    return bestFirst(matching.map((entry) => ({ term: entry.term, rank: rankOf(entry) })));
  };
}

export const bestFirst = <Term>(matches: Match<Term>[]) => matches.toSorted((a, b) => a.rank - b.rank);

const plain = (text: string) => text.trim().toLowerCase().replace(/\s+/g, ' ');
