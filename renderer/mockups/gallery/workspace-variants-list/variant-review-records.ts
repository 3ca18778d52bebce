/*
 * Defines the records of a workspace under review and its variants, and holds demo data for them.
 * A variant stores its assessment, its evidence and the reviewer's marks side by side in one flat
 * record. The three demo variants differ in what they leave out: one SNP is complete and of
 * interest, the CNV has no HGVS names and an empty comment list, and the last SNP is removed,
 * without tier or comments.
 */
import type { VariantTier, WorkspaceStatus } from '#shared/enumerations';

/** Pathogenic, likely pathogenic, uncertain significance, likely benign, benign. */
export type Pathogenicity = 'P' | 'LP' | 'US' | 'LB' | 'B';

export interface ReviewWorkspace {
  id: string;
  name: string;
  status: WorkspaceStatus;
  sampleId: string;
  phenotype: { hpoTerms: readonly string[]; text: string };
  /** Oldest first. */
  history: readonly { status: WorkspaceStatus; user: string; date: Date }[];
}

/**
 * The card colours a tool by its verdict; the score plays no part in colour or width there.
 */
interface Prediction {
  tool: string;
  score: number;
  verdict: Pathogenicity;
}

export interface ReviewVariant {
  id: string;
  type: 'SNP' | 'CNV';
  gene: string;
  pathogenicity: Pathogenicity;
  /**
   * Holds the label "Tier 1", not the id "TIER_1", and is absent while no tier is assigned. Being
   * a plain string, a misspelt label passes the compiler and simply finds no colour.
   */
  assessment_tier?: string;
  zygosity: string;
  inheritance: string;
  position: string;
  /**
   * The kind of variant doesn't bind these optional fields: the compiler accepts an SNP with a
   * cnv_size, so whoever reads one must allow for its absence.
   */
  hgvs_c?: string;
  hgvs_p?: string;
  cnv_size?: string;
  cnv_genes?: readonly string[];
  transcript?: string;
  exon?: string;
  quality_score?: number;
  read_depth?: number;
  /**
   * A fraction, not a percentage: 0.35 means 35 percent. frequencyColor changes at 0.001 and again
   * at 0.01, so 0.00004 stays without a colour.
   */
  frequency_gnomad: number;
  homozygotes_count?: number;
  /**
   * clinvarShares splits the first three counts into percentages. For var-2, the reports 1, 4 and
   * 2 add up to 7 and give about 14.3, 57.1 and 28.6 percent.
   */
  clinvar_stats: { p_reports: number; lp_reports: number; us_reports: number; b_reports?: number };
  clinvar_stars?: number;
  clinvar_phenotype?: string;
  predictions: readonly Prediction[];
  selected_prediction?: Prediction;
  user_gene_lists?: readonly string[];
  user_variant_lists?: readonly string[];
  hypothesis_summary?: string;
  /** Shown in place of the summary. */
  hypothesis_detail?: string;
  /** Oldest first. */
  comments?: readonly { id: string; author: string; initials: string; date: Date; text: string }[];
  /**
   * Hides a row rather than deleting it: var-3 shows up once removed variants are included.
   */
  isRemoved: boolean;
  isOfInterest: boolean;
}

/**
 * The labels of the first four are spelled as in assessment_tier and TIER_SWITCH, so renaming one
 * means changing all three places. The last entry stands for rows that have no tier.
 */
export const TIER_METADATA: readonly { id: VariantTier; label: string; subtitle: string; color: string }[] = [
  { id: 'TIER_1', label: 'Tier 1', subtitle: 'Pathogenic & Clinicaly Important', color: 'text-pathogenic' },
  {
    id: 'TIER_2',
    label: 'Tier 2',
    subtitle: 'Pathogenic & Potentially Clinically Relevant',
    color: 'text-likely-pathogenic',
  },
  { id: 'TIER_3', label: 'Tier 3', subtitle: 'VUS', color: 'text-uncertain' },
  { id: 'TIER_4', label: 'Tier 4', subtitle: 'Benign or Not Related', color: 'text-secondary' },
  { id: 'TIER_NA', label: 'Unassigned', subtitle: 'Not Assigned Yet', color: 'text-muted' },
];

/**
 * The terms and the names in the text stand in the same order. A date with a time but no zone is
 * read as local time.
 */
export const demoWorkspace: ReviewWorkspace = {
  id: 'ws-101',
  name: 'Initial Analysis',
  status: 'DRAFT',
  sampleId: 'DEMO-GERMLINE-EXOME-TRIO-PROBAND-2023-LIBRARY-A-RUN-0417',
  phenotype: {
    hpoTerms: ['HP:0001250', 'HP:0000007', 'HP:0000407'],
    text: 'Seizures, Autosomal recessive inheritance, Sensorineural hearing impairment',
  },
  history: [{ status: 'DRAFT', user: 'Dr. Ines Calder', date: new Date('2023-10-20T08:15:00') }],
};

/**
 * Newest first, the other way round from a workspace's history.
 */
export const relatedWorkspaces: readonly { id: string; name: string; status: WorkspaceStatus; date: Date }[] = [
  { id: 'ws-102', name: 'Secondary Review', status: 'REVIEW', date: new Date('2023-10-22T13:30:00') },
  { id: 'ws-100', name: 'Raw Import', status: 'ARCHIVED', date: new Date('2023-10-19T16:05:00') },
];

/**
 * The scores are constants because a variant refers to the same object twice, in its predictions
 * and as the selected one.
 */
const brca1Score: Prediction = { tool: 'REVEL', score: 0.85, verdict: 'P' };
const pmp22Score: Prediction = { tool: 'ClinGen', score: 0.9, verdict: 'LP' };
const mthfrScore: Prediction = { tool: 'REVEL', score: 0.1, verdict: 'B' };

/**
 * The review tests count on this order, on these tiers and on the last variant being removed.
 */
export const demoVariants: readonly ReviewVariant[] = [
  {
    id: 'var-1',
    type: 'SNP',
    gene: 'BRCA1',
    pathogenicity: 'P',
    assessment_tier: 'Tier 1',
    zygosity: 'heterozygous',
    inheritance: 'AD',
    position: 'chr17:41196312-T-G',
    hgvs_c: 'c.181T>G',
    hgvs_p: 'p.Cys61Gly',
    transcript: 'NM_007294.3',
    exon: '5/24',
    quality_score: 99.8,
    read_depth: 145,
    frequency_gnomad: 0.00004,
    clinvar_stats: { p_reports: 12, lp_reports: 2, us_reports: 0, b_reports: 0 },
    clinvar_stars: 3,
    clinvar_phenotype: 'Hereditary breast ovarian cancer',
    predictions: [brca1Score],
    selected_prediction: brca1Score,
    user_gene_lists: ['Hereditary cancer', 'Actionable genes'],
    hypothesis_summary: 'Loss of the RING domain’s zinc binding explains the family’s early breast cancers.',
    comments: [
      {
        id: 'comment-1',
        author: 'Dr. Ines Calder',
        initials: 'IC',
        date: new Date('2023-10-25T09:00:00'),
        text: 'Confirmed by Sanger sequencing. Offer testing to both sisters.',
      },
    ],
    isRemoved: false,
    isOfInterest: true,
  },
  {
    id: 'var-2',
    type: 'CNV',
    gene: 'PMP22',
    pathogenicity: 'LP',
    assessment_tier: 'Tier 2',
    zygosity: 'heterozygous',
    inheritance: 'AD',
    position: 'chr17:15000000-16000000',
    cnv_size: '1.4 Mb',
    cnv_genes: ['PMP22', 'TEKT3'],
    transcript: 'Multiple',
    exon: 'All',
    quality_score: 55,
    read_depth: 0,
    frequency_gnomad: 0,
    clinvar_stats: { p_reports: 1, lp_reports: 4, us_reports: 2, b_reports: 0 },
    clinvar_stars: 2,
    clinvar_phenotype: 'Charcot-Marie-Tooth disease',
    predictions: [pmp22Score],
    selected_prediction: pmp22Score,
    user_gene_lists: ['Neuropathy'],
    hypothesis_summary: 'The duplication fits the slowed nerve conduction; the mother has not been tested yet.',
    comments: [],
    isRemoved: false,
    isOfInterest: false,
  },
  {
    id: 'var-3',
    type: 'SNP',
    gene: 'MTHFR',
    pathogenicity: 'B',
    zygosity: 'heterozygous',
    inheritance: 'AR',
    position: 'chr1:11856378-C-T',
    hgvs_c: 'c.677C>T',
    hgvs_p: 'p.Ala222Val',
    transcript: 'NM_005957.4',
    exon: '4/11',
    quality_score: 99.9,
    read_depth: 210,
    frequency_gnomad: 0.35,
    homozygotes_count: 5000,
    clinvar_stats: { p_reports: 0, lp_reports: 0, us_reports: 12, b_reports: 45 },
    clinvar_stars: 1,
    clinvar_phenotype: 'Homocystinuria',
    predictions: [mthfrScore],
    selected_prediction: mthfrScore,
    isRemoved: true,
    isOfInterest: false,
  },
];
