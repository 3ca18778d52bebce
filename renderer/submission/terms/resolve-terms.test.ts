import { expect, it } from 'vitest';
import { PHENOTYPE_TERM_TYPES, type PhenotypeTerm, termTypeFromId } from '#shared/phenotype-terms';
import { piecesOf, resolveTerms } from './resolve-terms';

const TERMS = Object.entries({
  'HP:1': 'Intellectual disability',
  'HP:2': 'Mild intellectual disability',
  'HP:3': 'Learning disability',
  'MONDO:1': 'intellectual disability',
  'MONDO:2': 'Lynch syndrome',
  'HP:4': 'Nephrotic syndrome',
  'HGNC:1': 'GJB2',
}).map(([id, name]): PhenotypeTerm => ({ id, name, type: termTypeFromId(id), description: '', geneCount: 0 }));

async function suggest(text: string): Promise<PhenotypeTerm[]> {
  if (/^PANEL:\d+$/.test(text)) throw new Error('Not installed.');
  return TERMS.filter(({ id, name }) => id === text || name.toLowerCase().includes(text.toLowerCase()));
}

it.each([
  ['HP:4, MONDO:2; INTELLECTUAL disability', PHENOTYPE_TERM_TYPES, 'HP:4 MONDO:2 HP:1', '', ''],
  ['disability\n\nnothing, nothing', ['HPO'], 'HP:1 HP:2 HP:3', 'nothing', ''],
  ['gjb2 PANEL:285 XYZ\tHP:3', PHENOTYPE_TERM_TYPES, 'HGNC:1 HP:3', 'XYZ', 'PANEL:285'],
  ['Lynch syndrome, GJB2', ['HPO'], '', 'Lynch syndrome GJB2', ''],
  ['Intellectual disability', ['MONDO'], 'MONDO:1', '', ''],
] as const)('accounts for every piece of %j', async (text, kinds, ...expected) => {
  const { terms, notFound, failed } = await resolveTerms(piecesOf(text), kinds, suggest);
  const outcome = [terms.map(({ id }) => id), notFound, failed.map(({ piece }) => piece)];
  expect(outcome.map((texts) => texts.join(' '))).toEqual(expected);
});
