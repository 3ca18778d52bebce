// A small ontology in the published form, in which "Focal seizure" has two parents.
import { putUserFile } from '../browser-data/browser-data.fixture.ts';

/**
 * After id and name, each entry holds the further lines of its stanza as they are written. Between
 * them they cover an old id (HP:0002279 leads to "Seizure"), exact and related synonyms, and an
 * obsolete term that only suggests another.
 */
const TERMS = [
  ['HP:0000001', 'All'],
  ['HP:0000707', 'Abnormality of the nervous system', 'is_a: HP:0000001'],
  [
    'HP:0001249',
    'Intellectual disability',
    'is_a: HP:0000707',
    'synonym: "Poor school performance" RELATED []',
    'synonym: "ID" EXACT []',
  ],
  ['HP:0001256', 'Intellectual disability, mild', 'is_a: HP:0001249'],
  [
    'HP:0001250',
    'Seizure',
    'is_a: HP:0000707',
    'def: "A passing disturbance." []',
    'synonym: "Fits" EXACT []',
    'alt_id: HP:0002279',
  ],
  ['HP:0007359', 'Focal seizure', 'is_a: HP:0001250', 'is_a: HP:0000707'],
  ['HP:0000957', 'Cafe-au-lait spot', 'is_a: HP:0000001'],
  ['HP:0010576', 'Intracranial cystic lesion', 'is_a: HP:0000707'],
  ['HP:0002344', 'obsolete Progressive neurologic deterioration', 'is_obsolete: true', 'consider: HP:0000707'],
];

/**
 * SCN1A stands under "Seizure" and under its child "Focal seizure", so genes gathered over both
 * must name it once.
 */
const GENES = [
  ['HP:0001250', '6323', 'SCN1A'],
  ['HP:0001250', '999999999', 'NEWGENE1'],
  ['HP:0001249', '4204', 'MECP2'],
  ['HP:0007359', '6323', 'SCN1A'],
];

/**
 * Blank lines separate the stanzas, and the version goes before the first.
 */
export function putOntology(settings: { dataDir: string }): string {
  const stanzas = TERMS.map(([id, name, ...lines]) => ['[Term]', `id: ${id}`, `name: ${name}`, ...lines].join('\n'));
  return putUserFile(settings, 'hp.obo', ['data-version: hp/releases/2026-01-01', ...stanzas].join('\n\n'));
}

/**
 * The header row comes first, and tabs separate the columns.
 */
export function putHpoGenes(settings: { dataDir: string }): string {
  const rows = [['hpo_id', 'ncbi_gene_id', 'gene_symbol'], ...GENES];
  return putUserFile(settings, 'phenotype_to_genes.txt', rows.map((row) => row.join('\t')).join('\n'));
}
