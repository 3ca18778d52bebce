// The terms that the gene panel's design knows, and their genes.
import type { PhenotypeTerm, PhenotypeTermType, TermGeneMapping } from '#shared/phenotype-terms';

/**
 * The lookups return this wider type, while a saved panel declares its terms as PhenotypeTerm. The
 * objects are passed on whole, which is how the extra field gets into storage.
 */
export interface MockTerm extends PhenotypeTerm {
  /** Not shown, but stored with a panel. */
  category: string;
}

/**
 * One row of the table below, told apart by position alone. Name, category and description are all
 * plain strings, so the compiler does not notice when two of them are swapped. The gene count is
 * typed in by hand and not derived from the gene lists further down.
 */
type TermRow = [
  id: string,
  type: PhenotypeTermType,
  name: string,
  geneCount: number,
  category: string,
  description: string,
];

/**
 * The order of the rows is the order in which suggestions and pasted terms come out. Ids must be
 * unique, since chosen terms are recognised by id. Names and descriptions are also what the search
 * reads: "AUTS2" suggests MONDO:0010192 because its description mentions that gene, and a pasted
 * "1" finds PANEL:285 through the "(v4.1)" in its name. Rewording a row therefore changes what can
 * be found.
 */
const TERM_ROWS: readonly TermRow[] = [
  [
    'HP:0001250',
    'HPO',
    'Seizures',
    6,
    'Neurology',
    'Sudden episodes of abnormal, synchronous activity of neurons in the brain.',
  ],
  [
    'HP:0001249',
    'HPO',
    'Intellectual disability',
    6,
    'Neurodevelopment',
    'Limited reasoning, learning and everyday skills that begin before adulthood.',
  ],
  ['HP:0000256', 'HPO', 'Microcephaly', 5, 'Craniofacial', 'A head circumference far below the mean for age and sex.'],
  ['HP:0001252', 'HPO', 'Hypotonia', 5, 'Neuromuscular', 'Low muscle tone, felt as floppiness when a limb is moved.'],
  [
    'HP:0000717',
    'HPO',
    'Autism spectrum disorder',
    5,
    'Psychiatry',
    'Lasting difficulties in social communication, with restricted and repetitive behaviour.',
  ],
  ['HP:0000365', 'HPO', 'Hearing impairment', 4, 'Audiology', 'Reduced perception of sound in one or both ears.'],
  [
    'HP:0001627',
    'HPO',
    'Abnormal heart morphology',
    5,
    'Cardiology',
    'Any structural anomaly of the heart, present from birth or acquired.',
  ],
  [
    'MONDO:0010192',
    'MONDO',
    'Autism spectrum disorder 1',
    4,
    'Genetic Disease',
    'Autism with rare variants in genes such as AUTS2 and SHANK3.',
  ],
  [
    'MONDO:0011562',
    'MONDO',
    'Dravet syndrome',
    4,
    'Epilepsy',
    'Severe epileptic encephalopathy that starts with febrile convulsions in the first year of life.',
  ],
  [
    'MONDO:0010298',
    'MONDO',
    'Rett syndrome',
    3,
    'Syndrome',
    'Loss of speech and purposeful hand use after normal early development, mostly in girls.',
  ],
  [
    'MONDO:0007254',
    'MONDO',
    'Familial breast-ovarian cancer 1',
    4,
    'Oncology',
    'Inherited predisposition to tumours of the breast and the ovary at an early age.',
  ],
  [
    'MONDO:0005148',
    'MONDO',
    'Type 2 diabetes mellitus',
    4,
    'Endocrinology',
    'High blood glucose through insulin resistance and a relative lack of insulin.',
  ],
  [
    'MONDO:0018911',
    'MONDO',
    'Charcot-Marie-Tooth disease',
    4,
    'Neuropathy',
    'Slowly progressive weakness and sensory loss that begin in the feet and hands.',
  ],
  [
    'PANEL:285',
    'PANEL_APP',
    'Intellectual disability (v4.1)',
    6,
    'PanelApp',
    'Reviewed genes for children with global developmental delay.',
  ],
  [
    'PANEL:482',
    'PANEL_APP',
    'Severe pediatric epilepsy (v3.0)',
    6,
    'PanelApp',
    'Reviewed genes for early onset epileptic disorders.',
  ],
  [
    'PANEL:112',
    'PANEL_APP',
    'Inherited cardiomyopathies (v2.5)',
    5,
    'PanelApp',
    'Reviewed genes for hypertrophic, dilated and arrhythmogenic forms.',
  ],
  [
    'PANEL:310',
    'PANEL_APP',
    'Hereditary hearing loss (v1.9)',
    4,
    'PanelApp',
    'Reviewed genes for deafness with and without further signs.',
  ],
];

/**
 * Built once, when the module loads. Filters of this list hand out these same objects and not
 * copies, so a change to one would show everywhere.
 */
export const MOCK_TERMS: readonly MockTerm[] = TERM_ROWS.map(([id, type, name, geneCount, category, description]) => ({
  id,
  type,
  name,
  description,
  geneCount,
  category,
}));

/**
 * Looked up by gene symbol, for all terms alike. A symbol that is used below but absent here still
 * works: its name is then the symbol itself, and its chromosome is empty.
 */
const GENES: Readonly<Record<string, [name: string, chromosome: string]>> = {
  ARX: ['Aristaless related homeobox', 'Xp21.3'],
  ASPM: ['Assembly factor for spindle microtubules', '1q31.3'],
  AUTS2: ['AUTS2 activator of transcription', '7q11.22'],
  CDK5RAP2: ['CDK5 regulatory subunit associated protein 2', '9q33.2'],
  CDKL5: ['Cyclin dependent kinase like 5', 'Xp22.13'],
  CHD8: ['Chromodomain helicase DNA binding protein 8', '14q11.2'],
  FMR1: ['Fragile X messenger ribonucleoprotein 1', 'Xq27.3'],
  GABRG2: ['Gamma-aminobutyric acid type A receptor', '5q34'],
  GJB2: ['Gap junction protein beta 2', '13q12.11'],
  GJB6: ['Gap junction protein beta 6', '13q12.11'],
  KCNQ2: ['Potassium voltage-gated channel subfamily Q member 2', '20q13.33'],
  LMNA: ['Lamin A/C', '1q22'],
  MCPH1: ['Microcephalin 1', '8p23.1'],
  MECP2: ['Methyl-CpG binding protein 2', 'Xq28'],
  MYBPC3: ['Myosin binding protein C3', '11p11.2'],
  MYH7: ['Myosin heavy chain 7', '14q11.2'],
  MYO7A: ['Myosin VIIA', '11q13.5'],
  NRXN1: ['Neurexin 1', '2p16.3'],
  PCDH19: ['Protocadherin 19', 'Xq22.1'],
  PTEN: ['Phosphatase and tensin homolog', '10q23.31'],
  RYR2: ['Ryanodine receptor 2', '1q43'],
  SCN1A: ['Sodium voltage-gated channel alpha subunit 1', '2q24.3'],
  SCN1B: ['Sodium voltage-gated channel beta subunit 1', '19q13.11'],
  SCN2A: ['Sodium voltage-gated channel alpha subunit 2', '2q24.3'],
  SHANK3: ['SH3 and multiple ankyrin repeat domains 3', '22q13.33'],
  SLC26A4: ['Solute carrier family 26 member 4', '7q22.3'],
  SLC2A1: ['Solute carrier family 2 member 1', '1p34.2'],
  SLC6A1: ['Solute carrier family 6 member 1', '3p25.3'],
  SYNGAP1: ['Synaptic Ras GTPase activating protein 1', '6p21.32'],
  TTN: ['Titin', '2q31.2'],
  WDR62: ['WD repeat domain 62', '19q13.12'],
};

/** Two sources write these genes out in full. */
const FULL_NAMES: Readonly<Record<string, string>> = {
  'HP:0001249 AUTS2': 'AUTS2 activator of transcription and developmental regulator',
  'MONDO:0011562 GABRG2': 'Gamma-aminobutyric acid type A receptor subunit gamma 2',
};

/**
 * Each value is a list of links parted by single spaces, and a link is a symbol with an optional
 * grade after a colon. The HPO and MONDO lists carry no grades, the panels grade every gene. A
 * doubled space would yield an empty link, and so a mapping with an empty symbol. The same gene
 * may stand under several terms, and with another grade each time: KCNQ2 is ungraded for
 * HP:0001250, amber in PANEL:285 and green in PANEL:482.
 */
const GENES_BY_TERM: Readonly<Record<string, string>> = {
  'HP:0001250': 'SCN1A KCNQ2 CDKL5 MECP2 PCDH19 SLC2A1',
  'HP:0001249': 'AUTS2 MECP2 SYNGAP1 SHANK3 FMR1 ARX',
  'HP:0000256': 'ASPM WDR62 MECP2 CDK5RAP2 MCPH1',
  'HP:0000717': 'AUTS2 SHANK3 PTEN CHD8 NRXN1',
  'HP:0000365': 'GJB2 GJB6 SLC26A4 MYO7A',
  'MONDO:0010192': 'AUTS2 SHANK3 PTEN CHD8',
  'MONDO:0011562': 'SCN1A SCN1B GABRG2 PCDH19',
  'PANEL:285': 'AUTS2:green SYNGAP1:green MECP2:green ARX:green KCNQ2:amber SLC6A1:red',
  'PANEL:482': 'SCN1A:green CDKL5:green KCNQ2:green SCN2A:green GABRG2:amber SLC2A1:red',
  'PANEL:112': 'MYH7:green LMNA:green TTN:green RYR2:amber MYBPC3:red',
  'PANEL:310': 'GJB2:green GJB6:green SLC26A4:green MYO7A:amber',
};

/**
 * Turns one link into a mapping. For PANEL:285, "KCNQ2:amber" gives the symbol KCNQ2, the
 * confidence amber and, from GENES, the chromosome 20q13.33. For HP:0001250, a bare "KCNQ2" gives
 * the same gene with the confidence none.
 */
function readLink(termId: string, link: string): TermGeneMapping {
  // Splitting always yields a first part, so the default is there for the type alone; the evidence
  // is undefined when there is no colon.
  const [geneSymbol = '', evidence] = link.split(':');
  // The empty array stands in for an unknown symbol, so that both defaults take effect.
  const [name = geneSymbol, chromosome = ''] = GENES[geneSymbol] ?? [];
  // Finding the word among the three levels gives it the literal type without a cast. A missing or
  // misspelt grade, even "Green" with a capital, ends up as none.
  const confidence = (['green', 'amber', 'red'] as const).find((level) => level === evidence) ?? 'none';
  // The key for a full name is the term id, one space and the symbol, so a longer name holds for
  // that one term. AUTS2 has its long name under HP:0001249 and the short one from GENES under
  // MONDO:0010192.
  return { termId, geneSymbol, geneName: FULL_NAMES[`${termId} ${geneSymbol}`] ?? name, confidence, chromosome };
}

/**
 * Runs while the module loads, so the tables that readLink reads must stand above it. Every term
 * gets mappings of its own: MECP2, listed under four terms, becomes four objects that differ in
 * term id and confidence.
 */
export const MOCK_TERM_GENES: Readonly<Record<string, TermGeneMapping[]>> = Object.fromEntries(
  Object.entries(GENES_BY_TERM).map(([termId, links]) => [
    termId,
    links.split(' ').map((link) => readLink(termId, link)),
  ]),
);
