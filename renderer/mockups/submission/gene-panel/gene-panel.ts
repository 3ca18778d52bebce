// Looking terms up by a typed or a pasted text, and the panels that the browser keeps.
import { isRecord } from '#shared/json';
import { PHENOTYPE_TERM_TYPES, type PhenotypeTerm } from '#shared/phenotype-terms';
import { MOCK_TERMS, type MockTerm } from './term-catalog.ts';

/**
 * Goes through JSON and back, so it holds plain text and arrays. A field added here needs its
 * check in isPanel too.
 */
export interface SavedGenePanel {
  id: string;
  name: string;
  description: string;
  createdAt: string;
  terms: readonly PhenotypeTerm[];
  geneSymbols: readonly string[];
}

/**
 * Keeps the catalogue's order, whatever the order of the words. Ids and names reach the callback
 * in lower case, so the text compared with them must be lowered too.
 */
function findTerms(activeIds: Iterable<string>, matches: (id: string, name: string, term: MockTerm) => boolean) {
  const active = new Set(activeIds);
  return MOCK_TERMS.filter(
    (term) => !active.has(term.id) && matches(term.id.toLowerCase(), term.name.toLowerCase(), term),
  );
}

export function suggestTerms(text: string, activeIds: Iterable<string>): MockTerm[] {
  const wanted = text.trim().toLowerCase();
  // Every text includes the empty one, so without this a blank field would suggest the whole
  // catalogue.
  if (!wanted) return [];
  return findTerms(activeIds, (id, name, { description }) =>
    [id, name, description.toLowerCase()].some((one) => one.includes(wanted)),
  );
}

/** Every word counts by itself: as a whole code, or as a part of a name. */
export function resolveTerms(text: string, activeIds: Iterable<string>): MockTerm[] {
  // Separators at either end leave empty pieces, and an empty piece would match every name.
  const pieces = text
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean);
  return findTerms(activeIds, (id, name) => pieces.some((piece) => piece === id || name.includes(piece)));
}

/** Throws for a text that holds no list of panels. */
export function readPanels(stored: string | null): SavedGenePanel[] {
  // A null means that nothing was ever stored and gives an empty list; the text "null" parses to
  // null and throws below.
  const panels: unknown = stored === null ? [] : JSON.parse(stored);
  // One bad entry refuses the whole list. An empty array passes.
  if (Array.isArray(panels) && panels.every(isPanel)) return panels;
  throw new Error('This is no list of gene panels.');
}

function isPanel(value: unknown): value is SavedGenePanel {
  if (!isRecord(value)) return false;
  const { id, name, description, createdAt, terms, geneSymbols } = value;
  return (
    [id, name, description, createdAt].every(isText) &&
    Array.isArray(terms) &&
    terms.every(isTerm) &&
    Array.isArray(geneSymbols) &&
    geneSymbols.every(isText)
  );
}

/**
 * The type is compared by hand because includes would not accept an unknown value.
 */
function isTerm(value: unknown): boolean {
  return (
    isRecord(value) &&
    [value['id'], value['name'], value['description']].every(isText) &&
    PHENOTYPE_TERM_TYPES.some((type) => type === value['type'])
  );
}

function isText(value: unknown): boolean {
  return typeof value === 'string';
}
