/** The lower, the better. A disease whose name only contains the text comes after all phenotypes that do. */
export const RANKS = { name: 0, synonym: 1, wordStart: 2, insideWords: 3, disease: 4 };

export interface Match<Term> {
  term: Term;
  rank: number;
}

export interface NameMatch {
  row: number;
  rank: number;
  /** Which of the row's names matches best. */
  name: number;
}

/** In words without accents, each after a blank: "café-au-lait" reads " cafe au lait". */
export function plain(text: string): string {
  const words = text
    .normalize('NFD')
    .replace(/\p{M}+/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
  return words && ` ${words}`;
}

/**
 * Finds the rows that have all words of a text in one of their names, the first of which is the row's own. All names lie
 * in one text: a string for each would cost most of the memory.
 */
export function nameSearch(rows: Iterable<readonly string[]>): (text: string) => NameMatch[] {
  const lines = Array.from(rows, (names) => names.map(plain).join('\t'));
  const starts = [0];
  for (const { length } of lines) starts.push((starts.at(-1) ?? 0) + length + 1);
  const all = lines.join('\n');

  return (text) => {
    const wanted = plain(text);
    // A text may repeat one word thousands of times.
    const words = [...new Set(wanted.trim().split(' '))];
    const longest = words.reduce((one, other) => (other.length > one.length ? other : one));

    function rankOf(name: string, index: number): number {
      if (name === wanted) return index === 0 ? RANKS.name : RANKS.synonym;
      if (words.every((word) => name.includes(` ${word}`))) return RANKS.wordStart;
      return words.every((word) => name.includes(word)) ? RANKS.insideWords : Infinity;
    }

    const found: NameMatch[] = [];
    let row = 0;
    for (let at = all.indexOf(longest); longest && at >= 0; at = all.indexOf(longest, starts[row])) {
      while ((starts[row + 1] ?? Infinity) <= at) row++;
      const ranks = all
        .slice(starts[row], (starts[row + 1] ?? 0) - 1)
        .split('\t')
        .map(rankOf);
      const rank = Math.min(...ranks);
      if (rank < Infinity) found.push({ row, rank, name: ranks.indexOf(rank) });
      row++;
    }
    return found;
  };
}

export const bestFirst = <Term>(matches: Match<Term>[]) => matches.toSorted((a, b) => a.rank - b.rank);
