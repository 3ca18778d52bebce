/*
 * Pins down how terms are found by typed and pasted text, how the chosen terms bring their genes,
 * and which stored texts are read back as panels. The expected strings come from the catalogue's
 * rows and gene lists, so editing a name, a description or the order of rows there can break cases
 * here.
 */
import { expect, it } from 'vitest';
import { connectedGenes } from '../../../genes-and-lists/panel/connected-genes';
import { readPanels, resolveTerms, type SavedGenePanel, suggestTerms } from './gene-panel';
import { MOCK_TERM_GENES, MOCK_TERMS } from './term-catalog';

const OPENED_WITH = ['HP:0001250', 'PANEL:285'];
/**
 * Joins in the order found, so the cases check the order as well as the choice.
 */
const idsOf = (terms: { id: string }[]) => terms.map(({ id }) => id).join(' ');
/**
 * Keeps the order of the ids as given, where a plain filter of the catalogue would lose it; the
 * test of names depends on that.
 */
const genesOf = (...ids: string[]) =>
  connectedGenes(
    ids.flatMap((id) => MOCK_TERMS.filter((term) => term.id === id)),
    MOCK_TERM_GENES,
  );

it.each([
  [' ', ''],
  [' HP:00012', 'HP:0001249 HP:0001252'],
  ['AUTS2', 'MONDO:0010192'],
  ['epilep', 'MONDO:0011562 PANEL:482'],
  ['Seizures', ''],
])('suggests for "%s": %s', (text, ids) => {
  expect(idsOf(suggestTerms(text, OPENED_WITH))).toBe(ids);
});

// The text "1" finds four names that contain the digit, such as "(v4.1)", but none of the many ids
// that do, since an id must match whole.
it.each([
  [', \n', [], ''],
  ['Intellectual disability', [], 'HP:0001249 PANEL:285'],
  ['Intellectual disability', OPENED_WITH, 'HP:0001249'],
  ['panel:285,hp:0001252', [], 'HP:0001252 PANEL:285'],
  ['panel HP:000125', [], ''],
  ['1', [], 'MONDO:0010192 MONDO:0007254 PANEL:285 PANEL:310'],
])('resolves "%s" with %j chosen: %s', (text, active, ids) => {
  expect(idsOf(resolveTerms(text, active))).toBe(ids);
});

it('brings ten genes for the first terms, with the evidence of each', () => {
  const genes = genesOf(...OPENED_WITH);
  expect(genes.map(({ symbol }) => symbol).join(' ')).toBe(
    'ARX AUTS2 CDKL5 KCNQ2 MECP2 PCDH19 SCN1A SLC2A1 SLC6A1 SYNGAP1',
  );
  // Fourth in the alphabet is KCNQ2, which both terms list: once without a grade, once as amber.
  expect(genes[3]?.sources.map(({ term, confidence }) => `${term.id} ${confidence}`)).toEqual([
    'HP:0001250 none',
    'PANEL:285 amber',
  ]);
  expect(Object.values(MOCK_TERM_GENES).flat()).toHaveLength(55);
});

it('names a gene as its first term does', () => {
  const nameAfter = (...ids: string[]) => genesOf(...ids).find(({ symbol }) => symbol === 'GABRG2')?.name;
  expect(nameAfter('MONDO:0011562', 'PANEL:482')).toMatch(/subunit gamma 2$/);
  expect(nameAfter('PANEL:482', 'MONDO:0011562')).toMatch(/receptor$/);
});

it('takes back stored panels, and nothing else', () => {
  const panel: SavedGenePanel = {
    id: 'PANEL-LOCAL-1',
    name: 'Early onset',
    description: '',
    createdAt: '5.3.2026',
    terms: MOCK_TERMS.slice(0, 1),
    geneSymbols: ['SCN1A'],
  };
  expect(readPanels(null)).toEqual([]);
  expect(readPanels(JSON.stringify([panel]))).toEqual([panel]);
  // In turn: broken JSON, two values that are no array, an entry that is no object, and a term
  // without its name.
  for (const stored of ['{', 'null', '{}', '[null]', JSON.stringify([{ ...panel, terms: [{ id: 'x' }] }])])
    expect(() => readPanels(stored)).toThrow(Error);
});
