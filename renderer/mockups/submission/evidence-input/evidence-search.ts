/**
 * Answers both searches of the evidence form from short fixed lists, without a request.
 */
export interface VariantCandidate {
  /** The text that was searched for. */
  readonly id: string;
  readonly hgvs: string;
  readonly gene: string;
  readonly consequence: string;
  readonly selected: boolean;
}

const PROTEIN_CHANGES = ['c.1799T>A (p.Val600Glu)', 'c.1799T>G (p.Val600Gly)'];

const TERMS = [
  'HP:0001250 (Seizures)',
  'HP:0001263 (Global developmental delay)',
  'HP:0000252 (Microcephaly)',
  'HP:0001249 (Intellectual disability)',
  'HP:0000407 (Sensorineural hearing impairment)',
  'HP:0001638 (Cardiomyopathy)',
  'HP:0002069 (Bilateral sensorineural hearing impairment)',
];

/** None for a text that is neither an rs number nor a coordinate. */
export function findVariants(id: string): VariantCandidate[] {
  // The check minds case, so `RS60910145` gives none. An `rs` text gives both changes, a `chr`
  // text only the first.
  const count = id.startsWith('rs') ? 2 : id.startsWith('chr') ? 1 : 0;
  return PROTEIN_CHANGES.slice(0, count).map((change) => ({
    id,
    hgvs: `NM_004333.4(BRAF):${change}`,
    gene: 'BRAF',
    consequence: 'Missense',
    selected: false,
  }));
}

export function findTerms(text: string): string[] {
  const part = text.toLowerCase();
  // One character is too little to search with. Both sides are in lower case, so `SEIZ` finds
  // Seizures, and the digits of a code match too.
  return part.length < 2 ? [] : TERMS.filter((term) => term.toLowerCase().includes(part));
}
