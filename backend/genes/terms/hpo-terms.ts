import { formatHpoId, parseHpoIds, type HpoTerm as NumberedTerm } from '#shared/phenotype-terms';
import type { HpoTerm, Ontology } from '../browser-data/hpo.ts';
import { nameSearch, type Match } from './name-search.ts';

const searches = new WeakMap<Ontology, (text: string) => Match<HpoTerm>[]>();

/** By a code in any spelling. */
export function findHpoTerm(ontology: Ontology, code: string): HpoTerm | undefined {
  const [number] = /^\s*\S+\s*$/.test(code) ? parseHpoIds(code) : [];
  return number ? ontology.byId.get(formatHpoId(number)) : undefined;
}

export function hpoTermsNamed(ontology: Ontology, text: string): Match<HpoTerm>[] {
  const search = searches.get(ontology) ?? nameSearch(ontology.terms);
  searches.set(ontology, search);
  return search(text);
}

/** By code, else by name. */
export function searchHpoTerms(ontology: Ontology, text: string): HpoTerm[] {
  const term = findHpoTerm(ontology, text);
  return term ? [term] : hpoTermsNamed(ontology, text).map((match) => match.term);
}

export function termsOf({ byId }: Ontology, ids: string[]): HpoTerm[] {
  return ids.flatMap((id) => byId.get(id) ?? []);
}

export function ancestorsOf(ontology: Ontology, { parents }: HpoTerm): HpoTerm[] {
  const ancestors = new Set(termsOf(ontology, parents));
  for (const term of ancestors) for (const parent of termsOf(ontology, term.parents)) ancestors.add(parent);
  return [...ancestors];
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
    synonyms,
    hasChildren: children.length > 0,
    childrenIds: children.map(numberOf),
    parentIds: termsOf(ontology, parents).map((parent) => numberOf(parent.id)),
  };
}
