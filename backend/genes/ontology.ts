// The Human Phenotype Ontology. Its rows stay bytes until a term is asked for: an object for each would cost a hundred
// megabytes.
import { lazily } from '#shared/lazily';
import { formatHpoId } from '#shared/phenotype-terms';
import { BUILT_IN } from './data-sets.ts';
import type { LineIndex } from './line-index.ts';
import { readLines } from './reference-data.ts';

export interface HpoTerm {
  /** Like "HP:0001250". */
  id: string;
  name: string;
  definition?: string;
  synonyms: { name: string; isExact: boolean }[];
  parents: string[];
  /** Without the branches of the modifiers. */
  children: string[];
  /** Of an obsolete term that no other replaces: what may be meant instead. */
  consider?: string[];
  /** Like "Severe" and "Frequent": it says something of a finding, and is none. */
  isModifier: boolean;
}

/** As a row holds it. Ids are numbers there, and lists of them are separated by blanks. */
export interface TermRow {
  number: string;
  name: string;
  parents: string[];
  /** Those that lead to this term now. */
  oldNumbers: string[];
  consider?: string[];
  definition?: string;
  synonyms: HpoTerm['synonyms'];
}

const IS_OBSOLETE = 'x';
const INEXACT = '~';

export function packTermRow({ number, name, parents, oldNumbers, consider, definition, synonyms }: TermRow): string[] {
  return [
    number,
    name,
    parents.join(' '),
    oldNumbers.join(' '),
    consider ? [IS_OBSOLETE, ...consider].join(' ') : '',
    definition ?? '',
    ...synonyms.map((synonym) => (synonym.isExact ? '' : INEXACT) + synonym.name),
  ].map((field) => field.replace(/\s+/g, ' '));
}

/** As the rows hold it: "1250" for "HP:0001250". */
export const termNumber = (id: string) => String(Number(id.replace(/^HP:/i, '')));

const ROOT = '1';
/** Clinical modifier, and frequency. */
const MODIFIERS = ['12823', '40279'];
/** They stand among the modifiers, but "Stillbirth" is what is known of a child. */
const DEATHS = '40006';

const listed = (field: string | undefined) => (field ? field.split(' ') : []);
const idOf = (number: string) => formatHpoId(Number(number));

export class Ontology {
  readonly version: string;
  readonly #rows: LineIndex;
  readonly #rowOf = new Map<string, number>();
  readonly #children = new Map<string, string[]>();
  readonly #modifiers = new Set(MODIFIERS);

  constructor(rows: LineIndex, version: string) {
    this.version = version;
    this.#rows = rows;
    const oldNumbers: [string, number][] = [];
    for (let row = 0; row < rows.length; row++) {
      const [number = '', , parents, old] = rows.fields(row);
      this.#rowOf.set(number, row);
      for (const one of listed(old)) oldNumbers.push([one, row]);
      for (const parent of listed(parents)) {
        const siblings = this.#children.get(parent);
        if (siblings) siblings.push(number);
        else this.#children.set(parent, [number]);
      }
    }
    for (const [number, row] of oldNumbers) if (!this.#rowOf.has(number)) this.#rowOf.set(number, row);
    for (const modifier of this.#modifiers) {
      for (const child of this.#children.get(modifier) ?? []) {
        const parents = listed(rows.fields(this.#rowOf.get(child) ?? 0)[2]);
        if (child !== DEATHS && parents.every((parent) => this.#modifiers.has(parent))) this.#modifiers.add(child);
      }
    }
    // Whoever writes "ALL" means a leukemia.
    this.#modifiers.add(ROOT);
  }

  /** An old id leads to the term that took its place. */
  term(id: string): HpoTerm | undefined {
    const row = this.#rowOf.get(termNumber(id));
    return row === undefined ? undefined : this.at(row);
  }

  at(row: number): HpoTerm {
    const [number = '', name = '', parents, , consider, definition, ...synonyms] = this.#rows.fields(row);
    return {
      id: idOf(number),
      name,
      definition: definition || undefined,
      synonyms: synonyms.map((synonym) => ({
        name: synonym.replace(INEXACT, ''),
        isExact: !synonym.startsWith(INEXACT),
      })),
      parents: listed(parents).map(idOf),
      children: (this.#children.get(number) ?? []).filter((child) => !MODIFIERS.includes(child)).map(idOf),
      consider: consider ? listed(consider).slice(1).map(idOf) : undefined,
      isModifier: this.#modifiers.has(number),
    };
  }

  *modifierNames(): Generator<string> {
    for (const number of this.#modifiers) {
      const row = this.#rowOf.get(number);
      if (row !== undefined) yield this.at(row).name;
    }
  }

  /** Of each row, for a search. An obsolete term has none, and no modifier: nobody should describe a patient with it. */
  *names(): Generator<string[]> {
    for (let row = 0; row < this.#rows.length; row++) {
      const [number = '', name = '', , , consider, , ...synonyms] = this.#rows.fields(row);
      yield consider || this.#modifiers.has(number)
        ? []
        : [name, ...synonyms.map((synonym) => synonym.replace(INEXACT, ''))];
    }
  }
}

export const builtInOntology = lazily(
  async () => new Ontology(await readLines('hpo/terms'), BUILT_IN.phenotypes.version),
);
