// The terms that describe a patient or make up a gene panel, and the tree of the Human Phenotype Ontology.

export const PHENOTYPE_TERM_TYPES = ['HPO', 'MONDO', 'PANEL_APP', 'GENE'] as const;

export type PhenotypeTermType = (typeof PHENOTYPE_TERM_TYPES)[number];

export interface PhenotypeTerm {
  /** Like "HP:0001250", "MONDO:0010192", "PANEL:285" or "HGNC:4284". */
  id: string;
  type: PhenotypeTermType;
  name: string;
  description: string;
  /** 0 when it is not known. */
  geneCount: number;
}

export interface TermSuggestion extends PhenotypeTerm {
  /**
   * When the whole text asked for is its code or its name, another name of it, or one that means more, less or something
   * like it.
   */
  fullMatch?: 'name' | 'synonym' | 'related';
  /** Like "Severe", which only its code finds: it says something of a finding, and is none to describe a patient with. */
  isModifier?: true;
}

export interface TermGeneMapping {
  termId: string;
  hgncId?: number;
  geneSymbol: string;
  geneName: string;
  confidence: 'green' | 'amber' | 'red' | 'none';
  chromosome: string;
}

/** Where the terms of a kind come from. */
export interface TermSource {
  type: PhenotypeTermType;
  isInstalled: boolean;
  /** For the screen: the release, which part is there, or what is missing. */
  note: string;
}

export interface HpoTerm {
  /** 1250 stands for "HP:0001250". */
  id: number;
  name: string;
  description?: string;
  synonyms?: string[];
  hasChildren: boolean;
  childrenIds?: number[];
  parentIds?: number[];
}

export interface DefinedPhenotype {
  /** Like "HP:0001250". */
  id: string;
  name: string;
  /** Empty where the ontology has none. */
  definition: string;
}

/** Empty where the id stands in for a name that no installed data tells. */
export function knownName({ id, name }: { id: string; name: string }): string {
  return name === id ? '' : name;
}

/** A patient may hold a term by its old code and by its new one. Both are called the same. */
export function isSameTerm(one: { id: string; name: string }, other: { id: string; name: string }): boolean {
  const kindOf = ({ id }: { id: string }) => id.split(':')[0];
  return one.id === other.id || (one.name === other.name && kindOf(one) === kindOf(other));
}

export function distinctTerms<Term extends { id: string; name: string }>(terms: readonly Term[]): Term[] {
  return terms.filter((term, index) => terms.findIndex((one) => isSameTerm(one, term)) === index);
}

/** Like "Seizure (HP:0001250)". */
export function termText(term: { id: string; name: string }): string {
  const name = knownName(term);
  return name ? `${name} (${term.id})` : term.id;
}

export function formatHpoId(id: number): string {
  return `HP:${String(id).padStart(7, '0')}`;
}

/** Bare numbers count too. Anything else is skipped. */
export function parseHpoIds(text: string): number[] {
  const numbers = text.split(/[\s,;]+/).map((piece) => Number(/^(?:HP:?)?(\d+)$/i.exec(piece)?.[1]));
  return numbers.filter((id) => id > 0);
}
