/*
 * Turns what somebody types into phenotype terms. A code is tried first; if it yields no term, the
 * names are searched, and the matches are ordered by rank, then by number of genes, then by the
 * shorter name. The index of names belongs to the ontology passed in and is reused between calls.
 * Other functions climb from a term to its ancestors or give it numeric ids.
 */
import { formatHpoId, type HpoTerm as NumberedTerm } from '#shared/phenotype-terms';
import type { HpoTerm, Ontology } from '../ontology.ts';
import type { PhenotypeGenes } from '../phenotype-genes.ts';
import { countPlurals } from './everyday-words.ts';
import { nameSearch, plain, RANKS, type Match, type NameMatch } from './name-search.ts';

/**
 * Held weakly, so that an index can go when its ontology does.
 */
const searches = new WeakMap<Ontology, (text: string) => NameMatch[]>();

/**
 * Bare digits count only when they are the whole text. Among other words a code needs "HP" and
 * exactly seven digits.
 */
const CODE = /^(?:HP[:_ ]?)?(\d{1,7})$|\bHP[:_]?(\d{7})\b/i;

/** By "HP:0001250" in any spelling, "1250", or "Seizure (HP:0001250)". Other words beside a code may deny the finding. */
export function findHpoTerm(ontology: Ontology, text: string): HpoTerm | undefined {
  const [code = '', alone, within] = CODE.exec(text.trim()) ?? [];
  // Without a code this is NaN, which finds no term, and neither does 0.
  const number = Number(alone ?? within);
  const term = number ? ontology.term(formatHpoId(number)) : undefined;
  // "Seizure (HP:0001250)" leaves "seizure", a name of the term; "no seizure HP:0001250" leaves
  // "no seizure", which is none, so the code is not taken.
  const beside = plain(text.replace(code, ''));
  const names = term ? [term.name, ...term.synonyms.map(({ name }) => name)].map(plain) : [];
  return beside && !names.includes(beside) ? undefined : term;
}

export interface PhenotypeMatch extends Match<HpoTerm> {
  fullMatch?: 'name' | 'synonym' | 'related';
}

/** Of equal matches the one with more genes leads, for that is the one that is seen more often. */
export function hpoTermsNamed(ontology: Ontology, text: string, genes: PhenotypeGenes): PhenotypeMatch[] {
  const search = searches.get(ontology) ?? nameSearch(ontology.names());
  searches.set(ontology, search);
  return search(text)
    .map(({ row, rank, name }) => {
      // `names()` yields an entry for every row, even an empty one, so the search's row numbers
      // fit `at`.
      const term = ontology.at(row);
      return { term, rank, fullMatch: fullMatchOf(text, term, rank, name), count: genes.countOf(term.id) };
    })
    .sort((a, b) => a.rank - b.rank || b.count - a.count || a.term.name.length - b.term.name.length);
}

function fullMatchOf(text: string, term: HpoTerm, rank: number, at: number): PhenotypeMatch['fullMatch'] {
  if (rank > RANKS.reworded) return undefined;
  // Position 0 is the term's own name, so synonyms are counted from 1.
  const { name, isExact } = term.synonyms[at - 1] ?? { name: term.name, isExact: true };
  // One infection is no "Recurrent infections", which are also called "Infections".
  const isOneOfSeveral = countPlurals(plain(text).split(' ')) < countPlurals(plain(name).split(' '));
  if (rank === RANKS.reworded || isOneOfSeveral || !isExact) return 'related';
  return rank === RANKS.name ? 'name' : 'synonym';
}

/** By code, else by name. */
export function searchHpoTerms(ontology: Ontology, text: string, genes: PhenotypeGenes): HpoTerm[] {
  const term = findHpoTerm(ontology, text);
  return term ? [term] : hpoTermsNamed(ontology, text, genes).map((match) => match.term);
}

export function termsOf(ontology: Ontology, ids: string[]): HpoTerm[] {
  // Ids that the ontology lacks drop out.
  return ids.flatMap((id) => ontology.term(id) ?? []);
}

export function ancestorsOf(ontology: Ontology, { parents }: HpoTerm): HpoTerm[] {
  const ancestors = new Map(termsOf(ontology, parents).map((term) => [term.id, term]));
  // The map grows while it is walked, so parents of parents get their turn. A parent reached twice
  // keeps its one entry.
  for (const term of ancestors.values()) {
    for (const parent of termsOf(ontology, term.parents)) ancestors.set(parent.id, parent);
  }
  return [...ancestors.values()];
}

export function numbered(
  ontology: Ontology,
  { id, name, definition, synonyms, parents, children }: HpoTerm,
): NumberedTerm {
  const numberOf = (termId: string) => Number(termId.slice('HP:'.length));
  return {
    id: numberOf(id),
    name,
    description: definition,
    synonyms: synonyms.map((synonym) => synonym.name),
    hasChildren: children.length > 0,
    childrenIds: children.map(numberOf),
    parentIds: termsOf(ontology, parents).map((parent) => numberOf(parent.id)),
  };
}
