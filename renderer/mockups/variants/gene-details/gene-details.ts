/*
 * Supplies the gene details page with its model, its fixed tables and the functions that turn raw
 * values into what is shown. The functions are pure: they take their data as arguments and leave
 * it unchanged, so they can be tested without the component. PAGE_MODEL is the input for the
 * phenotype and identifier functions, whereas the pathogenicity text of a variant goes through
 * pathogenicityBadge. The remaining constants are shown without passing through a function here.
 */
import { EvidenceClassification, InheritanceMode } from '#shared/enumerations';
import type { GeneTranscript } from '#shared/gene-page';

interface GeneDetails {
  hgncId: number;
  geneSymbol: string;
  name: string;
  chromosome: string;
  start: number;
  end: number;
  strand: '+' | '-';
  geneType?: string;
  summary: string;
  entrezId: string;
  ensemblId: string;
  omimGeneId: string;
  ucscId?: string;
}

interface GenCcEntry {
  diseaseTitle: string;
  classificationTitles: readonly EvidenceClassification[];
  inheritanceModes: readonly InheritanceMode[];
  submitterTitle?: string;
  submittedAsNotes?: string;
}

/**
 * Only the query and the gene are certain to be there. Readers of the optional parts have to
 * supply a fallback, as clinvarPhenotypes does with empty arrays.
 */
export interface GenePageModel {
  userQuery: string;
  gene: GeneDetails;
  transcripts?: readonly GeneTranscript[];
  genCcData?: { entries?: readonly GenCcEntry[] };
  /**
   * The list, its groups and the name in a group can each be absent.
   */
  clinvarAnnotations?: readonly { grouped?: readonly { phenotypeName?: string }[] }[];
}

/**
 * The cut comes after sorting, so it drops the rarest names.
 */
const MOST_PHENOTYPES = 5;

/** The most frequent first. Equally frequent ones keep the order in which they were first named. */
export function clinvarPhenotypes({ clinvarAnnotations = [] }: Pick<GenePageModel, 'clinvarAnnotations'>) {
  // A Map keeps its keys in the order of first insertion, and raising a count doesn't move a key.
  // Together with the stable sort below, this is what keeps equal counts in the order of first
  // naming.
  const counts = new Map<string, number>();
  for (const { phenotypeName } of clinvarAnnotations.flatMap(({ grouped = [] }) => grouped)) {
    // Missing and empty names are not counted. Names are compared exactly, so a difference in case
    // makes two phenotypes.
    if (phenotypeName) counts.set(phenotypeName, (counts.get(phenotypeName) ?? 0) + 1);
  }
  // For PAGE_MODEL this gives "Factor X deficiency" with 2, then "Bleeding disorder" with 1. Fewer
  // than five names are returned as they are, and no names give an empty array.
  return Array.from(counts, ([phenotype, count]) => ({ phenotype, count }))
    .sort((a, b) => b.count - a.count)
    .slice(0, MOST_PHENOTYPES);
}

/**
 * Pairs each identifier with its label, in the order in which they are returned.
 */
export function identifiers(gene: GeneDetails) {
  const pairs = [
    { key: 'HGNC', value: gene.hgncId },
    { key: 'Entrez', value: gene.entrezId },
    { key: 'Ensembl', value: gene.ensemblId },
    { key: 'OMIM', value: gene.omimGeneId },
    { key: 'UCSC', value: gene.ucscId },
  ];
  // The loose comparison drops both null and undefined but keeps 0 and ''. A plain truth test
  // would also lose an empty identifier, which the test expects to stay.
  return pairs.filter(({ value }) => value != null);
}

/**
 * Looks for "Pathogenic" anywhere in the text, so "Likely Pathogenic" shares its colour. "VUS" and
 * "Benign" must match as a whole: "Likely Benign" therefore gets the bordered badge, as does
 * "Likely pathogenic" with its small p.
 */
export function pathogenicityBadge(pathogenicity: string): string {
  if (pathogenicity.includes('Pathogenic')) return 'text-error';
  if (pathogenicity === 'VUS') return 'text-warning';
  return pathogenicity === 'Benign' ? 'text-muted' : 'border bg-transparent';
}

/**
 * The tests build on this gene too: they expect it to have no ucscId, so adding one changes their
 * result.
 */
export const PAGE_MODEL: GenePageModel = {
  userQuery: 'F10',
  gene: {
    hgncId: 3528,
    geneSymbol: 'F10',
    name: 'Coagulation Factor X',
    chromosome: '13',
    start: 113777123,
    end: 113803509,
    strand: '-',
    geneType: 'Protein Coding',
    summary:
      'The gene encodes a vitamin K-dependent proenzyme of the blood coagulation cascade. Once activated, it converts prothrombin to thrombin in the presence of factor Va, calcium and phospholipid.',
    entrezId: '2159',
    ensemblId: 'ENSG00000126218',
    omimGeneId: '613872',
  },
  transcripts: [
    { id: 'NM_000504.4', proteinId: 'NP_000495.1', numCodingExons: 8, maneSelect: true, manePlusClinical: false },
    {
      id: 'ENST00000375559.3',
      proteinId: 'ENSP00000364709.3',
      numCodingExons: 8,
      maneSelect: true,
      manePlusClinical: false,
    },
    {
      id: 'NM_001312674.1',
      proteinId: 'NP_001299603.1',
      numCodingExons: 7,
      maneSelect: false,
      manePlusClinical: false,
    },
  ],
  genCcData: {
    entries: [
      {
        diseaseTitle: 'Factor X Deficiency',
        classificationTitles: [EvidenceClassification.DEFINITIVE],
        inheritanceModes: [InheritanceMode.AR],
        submitterTitle: 'ClinGen',
      },
      {
        diseaseTitle: 'Thrombophilia due to Factor X defect',
        classificationTitles: [EvidenceClassification.LIMITED],
        inheritanceModes: [InheritanceMode.AD],
        submitterTitle: 'OMIM',
      },
    ],
  },
  clinvarAnnotations: [
    { grouped: [{ phenotypeName: 'Factor X deficiency' }] },
    { grouped: [{ phenotypeName: 'Factor X deficiency' }] },
    { grouped: [{ phenotypeName: 'Bleeding disorder' }] },
  ],
};

/**
 * Frequencies are fractions, so 0.05 means 5%. Between them the variants reach the error, warning
 * and muted badges, but not the bordered one.
 */
export const MOCK_VARIANTS = [
  {
    id: 'rs137852238',
    pos: 113777200,
    ref: 'C',
    alt: 'T',
    type: 'Missense',
    source: 'ClinVar',
    freq: 0.00001,
    pathogenicity: 'Pathogenic',
  },
  {
    id: 'rs55845561',
    pos: 113781200,
    ref: 'G',
    alt: 'A',
    type: 'LoF',
    source: 'ClinVar & gnomAD',
    freq: 0.0005,
    pathogenicity: 'Likely Pathogenic',
  },
  {
    id: 'rs123456789',
    pos: 113795000,
    ref: 'A',
    alt: 'C',
    type: 'Synonymous',
    source: 'gnomAD',
    freq: 0.05,
    pathogenicity: 'Benign',
  },
  {
    id: 'rs987654321',
    pos: 113801000,
    ref: 'T',
    alt: 'G',
    type: 'Missense',
    source: 'gnomAD',
    freq: 0.01,
    pathogenicity: 'VUS',
  },
];

/**
 * The values are text, which keeps both decimals of "0.00".
 */
export const CONSTRAINT = [
  { name: 'pLI Score', value: '0.00', desc: 'Tolerant of LoF' },
  { name: 'LOEUF', value: '0.68', desc: 'Upper bound of obs/exp' },
];

/**
 * The highest value, 0.0012, is repeated as HIGHEST_FREQUENCY in the component that draws the
 * bars. Change both together, or the longest bar no longer fills its track exactly.
 */
export const POPULATIONS = [
  { pop: 'European (Non-Finnish)', freq: 0.00045 },
  { pop: 'African/African American', freq: 0.0012 },
  { pop: 'Latino/Admixed American', freq: 0.0001 },
];

export const ORGANISMS = [
  {
    name: 'Mouse',
    geneId: 'MGI:95486',
    findings: [{ text: 'Knock-out embryos die of bleeding at mid-gestation or shortly after birth.' }],
    phenotypes: ['embryonic lethality', 'hemorrhage'],
  },
  {
    name: 'Zebrafish',
    geneId: 'ZDB-GENE-030131',
    findings: [{ text: 'Knock-out larvae form clots late and bleed after injury.' }],
    phenotypes: ['coagulation defect'],
  },
];

export const PATHWAYS = ['Complement and coagulation cascades', 'Formation of Fibrin Clot', 'Hemostasis'];

/** The selects of the variants table are only drawn. */
export const VARIANT_SELECTS = [
  {
    label: 'Pathogenicity',
    options: [
      { value: 'all', text: 'Pathogenicity: All' },
      { value: 'pathogenic', text: 'Pathogenic / Likely Pathogenic' },
      { value: 'vus', text: 'VUS' },
      { value: 'benign', text: 'Benign / Likely Benign' },
    ],
  },
  {
    label: 'Type',
    options: [
      { value: 'all', text: 'Type: All' },
      { value: 'lof', text: 'LoF' },
      { value: 'missense', text: 'Missense' },
      { value: 'synonymous', text: 'Synonymous' },
    ],
  },
  {
    label: 'Maximum frequency',
    options: [
      { value: 'all', text: 'Max Freq: Any' },
      { value: '0.01', text: '< 1%' },
      { value: '0.001', text: '< 0.1%' },
      { value: '0.0001', text: '< 0.01%' },
    ],
  },
];
