import { expect, it } from 'vitest';
import { PHENOTYPE_TERM_TYPES, type TermSuggestion, termTypeFromId } from '#shared/phenotype-terms';
import { resolveTerms } from './resolve-terms';

const NAMES = {
  'HP:1': ['Intellectual disability'],
  'HP:2': ['Intellectual disability, mild', 'Mild intellectual disability'],
  'HP:3': ['Learning disability'],
  'HP:0001250': ['Seizure', 'Seizures'],
  'HP:5': ['Focal seizure'],
  'MONDO:1': ['intellectual disability'],
  'MONDO:2': ['Lynch syndrome'],
  'MONDO:3': ['Seizures, familial'],
  'HGNC:1': ['GJB2'],
  'HGNC:2': ['BRIP1', 'OF'],
};

async function suggest(text: string): Promise<TermSuggestion[]> {
  if (/^PANEL:\d+$/.test(text)) throw new Error('Not installed.');
  const wanted = text.toLowerCase();
  return Object.entries(NAMES).flatMap(([id, names]) => {
    const [name = '', ...synonyms] = names.map((one) => one.toLowerCase());
    const term = { id, name: names[0] ?? '', type: termTypeFromId(id), description: '', geneCount: 0 };
    if (id === text || name === wanted) return { ...term, fullMatch: 'name' };
    if (synonyms.includes(wanted)) return { ...term, fullMatch: 'synonym' };
    return name.includes(wanted) ? term : [];
  });
}

it.each([
  ['HP:3, MONDO:2; INTELLECTUAL disability', PHENOTYPE_TERM_TYPES, 'HP:3 MONDO:2 HP:1', '', ''],
  ['disability\n\nnothing, nothing', ['HPO'], 'HP:1 HP:2 HP:3', 'nothing', ''],
  ['gjb2 PANEL:285 XYZ\tHP:3', PHENOTYPE_TERM_TYPES, 'HGNC:1 HP:3', 'XYZ', 'PANEL:285'],
  ['Lynch syndrome, GJB2', ['HPO'], '', 'Lynch syndrome GJB2', ''],
  ['Intellectual disability', ['MONDO'], 'MONDO:1', '', ''],
  ['Seizures; Intellectual disability, mild', PHENOTYPE_TERM_TYPES, 'HP:0001250 HP:2', '', ''],
  ['HP_0001250 | HP0001250, "HP 0001250"', PHENOTYPE_TERM_TYPES, 'HP:0001250', '', ''],
  ['1. HP:3 - Disability (any)\n• GJB2 (HGNC:1)', PHENOTYPE_TERM_TYPES, 'HP:3 HGNC:1', 'Disability (any)', ''],
  ['delay of GJB2', PHENOTYPE_TERM_TYPES, 'HGNC:1', 'delay of', ''],
  [' , ;\n- ', PHENOTYPE_TERM_TYPES, undefined, undefined, undefined],
] as const)('takes from %j only what it names, and accounts for every piece', async (text, kinds, ...expected) => {
  const resolution = await resolveTerms(text, kinds, suggest);
  const { terms, notFound, failed } = resolution ?? {};
  const outcome = [new Set(terms?.map(({ id }) => id)), notFound, failed?.map(({ piece }) => piece)];
  expect(outcome.map((texts) => resolution && [...(texts ?? [])].join(' '))).toEqual(expected);
});
