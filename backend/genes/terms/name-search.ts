import { spelled, wordingsOf } from './everyday-words.ts';

/**
 * The lower, the better. `reworded` and `near` are whole names, in other words for the same or in such as are only alike. A
 * disease whose name only contains the text comes after all phenotypes that do.
 */
export const RANKS = { name: 0, synonym: 1, reworded: 2, near: 3, wordStart: 4, alike: 5, insideWords: 6, disease: 7 };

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
  const lines = linesOf(rows);
  const starts = [0];
  for (const { length } of lines) starts.push((starts.at(-1) ?? 0) + length + 1);
  const all = lines.join('\n');

  function* rowsWith(text: string): Generator<number> {
    let row = 0;
    for (let at = all.indexOf(text); text && at >= 0; at = all.indexOf(text, starts[row])) {
      while ((starts[row + 1] ?? Infinity) <= at) row++;
      yield row++;
    }
  }

  return (text) => {
    const wanted = inOneSpelling(text);
    if (!wanted) return [];
    const joined = wanted.replaceAll(' ', '');
    // A text may repeat one word thousands of times.
    const words = [...new Set(wanted.trim().split(' '))];
    const longest = words.reduce((one, other) => (other.length > one.length ? other : one));
    const wordings = wordingsOf(words);
    const alike = wordings.map((one) => one.alike).filter(({ length }) => length > 0);
    const [rarest = []] = alike.toSorted((a, b) => a.length - b.length || b.join('').length - a.join('').length);
    const reworded = wholeName(wordings.map(({ same }) => same));
    const near = wholeName(alike, '[^ ]{0,4}');

    function rankOf(name: string, index: number): number {
      // "Tracheo-oesophageal" is also written as one word.
      const isSame = name === wanted || (isAsLong(name, wanted) && name.replaceAll(' ', '') === joined);
      if (isSame) return index === 0 ? RANKS.name : RANKS.synonym;
      if (reworded.test(name)) return RANKS.reworded;
      if (near.test(name)) return RANKS.near;
      if (words.every((word) => name.includes(` ${word}`))) return RANKS.wordStart;
      if (alike.length > 0 && alike.every((one) => one.some((other) => `${name} `.includes(other)))) return RANKS.alike;
      return words.every((word) => name.includes(word)) ? RANKS.insideWords : Infinity;
    }

    const found: NameMatch[] = [];
    for (const row of new Set([longest, ...rarest].flatMap((one) => [...rowsWith(one)]))) {
      const ranks = all
        .slice(starts[row], (starts[row + 1] ?? 0) - 1)
        .split('\t')
        .map(rankOf);
      const rank = Math.min(...ranks);
      if (rank < Infinity) found.push({ row, rank, name: ranks.indexOf(rank) });
    }
    return found;
  };
}

const wholeName = (words: (readonly string[])[], ending = '') =>
  new RegExp(`^${words.map((others) => `(?:${others.join('|')})${ending}`).join('')}$`);
const isAsLong = (one: string, other: string) => Math.abs(one.length - other.length) <= 2;

function linesOf(rows: Iterable<readonly string[]>): string[] {
  // They repeat some ten thousand words.
  const known = new Map<string, string>();
  return Array.from(rows, (names) => names.map((name) => inOneSpelling(name, known)).join('\t'));
}

function inOneSpelling(text: string, known = new Map<string, string>()): string {
  return plain(text).replace(/[^ ]+/g, (word) => {
    const ours = known.get(word) ?? spelled(word);
    known.set(word, ours);
    return ours;
  });
}

export const bestFirst = <Term>(matches: Match<Term>[]) => matches.toSorted((a, b) => a.rank - b.rank);
