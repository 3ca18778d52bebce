// What the gene pages read. A member whose source is not installed is left out, and never sent as empty or 0.
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';

export interface GeneSearchResult {
  gene: GeneRecord;
  userQuery?: string;
  /** First comes the one that stands for the gene wherever one is shown. */
  transcripts?: GeneTranscript[];
  title?: string;
  description?: string;
  canonicalUrl?: string;
  /** An address of the application, to be shown in place of this gene. */
  redirectUrl?: string;
  geneType?: string;
  geneDescription?: string;
  genCcData?: { entries?: GenccSubmission[] };
}

/** In hg38. */
export interface GeneRecord extends Partial<GenomicRange> {
  symbol: string;
  name?: string;
  geneGroup?: string;
  previousSymbols?: string[];
  /** MANE's and NCBI's, where these are others. */
  otherSymbols?: string[];
  hgncId?: number;
  ensemblId?: string;
  ncbiId?: string;
  omimId?: string;
  uniprotId?: string;
  /** What the gene's ClinVar variants are asked for by. It is shown nowhere. */
  maneSelectRefSeqId?: string;
  genePenetranceEvidences?: PenetranceEvidence[];
  geneCcData?: GenccAssertion[];
  geneCgdData?: CgdEntry;
  clinvarGeneSummary?: ClinvarGeneSummary;
  geneGnomadData?: GnomadConstraint;
  geneDbnsfpData?: DbnsfpGeneData;
}

export interface GeneTranscript {
  id: string;
  proteinId?: string;
  numCodingExons?: number;
  maneSelect?: boolean;
  manePlusClinical?: boolean;
}

export interface PenetranceEvidence {
  id: string;
  incompletePenetrance: boolean;
  /** The fraction of carriers who are affected. */
  level?: number;
  pmids: number[];
  comment: string;
  accountId: number;
}

export interface GenccAssertion {
  disease_title: string;
  classification_title: string;
  moi_title: string;
}

export interface GenccSubmission {
  diseaseTitle?: string;
  submitterTitle?: string;
  submittedAsNotes?: string;
  inheritanceMode?: string;
  classificationTitle?: string;
}

/** Of the Clinical Genomic Database. */
export interface CgdEntry {
  condition?: string;
  inheritance?: string;
  interventionCategories?: string;
  interventionRationale?: string;
  manifestation?: string;
  references?: string;
  comments?: string;
}

/** Pathogenic, likely pathogenic, uncertain, likely benign and benign. */
export type SignificanceCounts = Partial<Record<'p' | 'lp' | 'u' | 'lb' | 'b', number>>;

export type VariantType = 'synonymous' | 'missense' | 'nonsense' | 'startLoss' | 'frameshift' | 'splice';

/** How `ClinvarGeneVariant.annotation` names the types that are counted. */
export const EFFECT_KEYS = {
  synonymous: 'synonymous',
  missense: 'missense',
  nonsense: 'nonsense',
  startLoss: 'start_loss',
  frameshift: 'frameshift',
  splice: 'splice',
} as const satisfies Record<VariantType, string>;

export interface ClinvarGeneSummary extends Partial<Record<VariantType, SignificanceCounts>> {
  phenotypes?: { phenotype: string; count: number }[];
  transcript?: string;
  highestPathogenicAF?: number;
  /** A sentence that says which of ClinVar's variants these are, where they are not all. */
  scope?: string;
}

/** In hg38. */
export interface ClinvarGeneVariant extends GenomicVariant {
  variationId: string | number;
  clinicalSignificance?: string;
  /** "P", "LP", "US", "LB" or "B". */
  clinicalSignificanceGuessed?: string;
  clinicalDiseaseName?: string;
  /** Effect terms, joined by "&". */
  annotation?: string;
  alleleFrequency?: number;
}

export type GnomadPopulation = 'afr' | 'amr' | 'asj' | 'eas' | 'fin' | 'nfe' | 'sas' | 'oth';
type Constrained = 'mis' | 'syn' | 'lof';
type GnomadFigure =
  | ('num_coding_exons' | 'gene_length' | 'pli' | 'prec' | 'no_lofs' | 'obs_hom_lof' | 'obs_het_lof' | 'defined' | 'p')
  /** LOEUF. */
  | 'oe_lof_upper'
  | `${Constrained}_z`
  | `mu_${Constrained}`
  | `${'obs' | 'exp' | 'oe' | 'possible'}_${Constrained | 'mis_pphen'}`
  | `${'classic_caf' | 'p'}_${GnomadPopulation}`;

/** Of gnomAD v2.1. */
export interface GnomadConstraint extends Partial<Record<GnomadFigure, number>> {
  gene_type?: string;
  transcript_type?: string;
  transcript?: string;
}

type DbnsfpScore =
  | ('pRec' | 'loFtool_score' | 'rvis_EVS' | 'rvis_percentile_EVS')
  | ('phi' | 'hipred_score' | 'ghis' | 'gene_indispensability_score');
type DbnsfpText =
  | ('function_description' | 'disease_description' | 'pathway_ConsensusPathDB' | 'hipred')
  | 'gene_indispensability_pred'
  | `essential_gene_${'CRISPR' | 'CRISPR2' | 'gene_trap'}`
  | `gdp_${'all' | 'ar' | 'ad'}_${'mnd' | 'pid' | 'car'}`
  | `mgi_mouse_${'gene' | 'phenotype'}`
  | `zfin_zebrafish_${'gene' | 'structure' | 'phenotype_tag' | 'phenotype_quality'}`
  | `go_${'biological_process' | 'cellular_component' | 'molecular_function'}`;

export type DbnsfpGeneData = Partial<Record<DbnsfpScore, number> & Record<DbnsfpText, string>>;
