// What is known of a stretch of hg38, or of one position in it. Positions count from 1, with both ends included.
import type { PathogenicityLevel, UniprotFeatureType, VariantImpact } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';

/** An answer from part of a data set says so. Screens show the note beside the data. */
export interface Noted {
  note?: string;
}

export interface TranscriptRegion {
  id: string;
  gene: string;
  /** MANE's, or the first one of a gene that MANE lacks. */
  isMain?: boolean;
  /** True for the plus strand. */
  strand: boolean;
  start: number;
  end: number;
  /** The exons, then the coding parts, each from the 5' end. */
  subregions: TranscriptSubregion[];
}

export interface TranscriptSubregion {
  type: 'exon' | 'CDS';
  start: number;
  end: number;
  /** Of a coding part: how many of its first bases still belong to the codon before. */
  frame?: number;
  strand?: boolean;
  /** The residue of the codon before ("-" in frame 0), then one for each codon that begins in this part. */
  aminoacids?: string;
}

export interface PathogenicRegion {
  start: number;
  significanceLevel: PathogenicityLevel;
  impact: VariantImpact;
}

export interface KnownRegion {
  start: number;
  ref: string;
  alt: string;
  frequency: number;
  /** The column that has it. */
  source: string;
  impact: VariantImpact;
}

export interface SeenVariant {
  start: number;
  end: number;
  ref: string;
  alt: string;
  /** The carriers, with passing and filtered calls together. */
  allHQandLQ: { size: number };
}

export interface ProteinDomain {
  type: UniprotFeatureType;
  name: string;
  description: string;
  /** One entry in each for every coding part that the feature reaches into. */
  ntStart: number[];
  ntEnd: number[];
}

export interface ResidueChange {
  aaRef?: string;
  aaPos?: number;
  aaAlt?: string;
}

export interface ClinvarEffect extends ResidueChange {
  annotation?: string;
  transcriptId?: string;
}

export interface ClinvarVcvEntry extends GenomicVariant {
  variationId: string;
  effects?: ClinvarEffect[];
  clinicalSignificance?: string;
  /** "P", "LP", "US", "LB" or "B". */
  clinicalSignificanceGuessed?: string;
  clinicalReviewStatus?: string;
  clinicalDiseaseName?: string;
  oncology?: string;
  oncologyDiseaseName?: string;
  sci?: string;
  sciDiseaseName?: string;
}

export interface ClinvarPositionSummary extends Noted {
  vcvs: ClinvarVcvEntry[];
}

export interface DescribedVariant extends GenomicVariant, ResidueChange {
  posEnd?: number;
  effect?: string;
  geneSymbol?: string;
  transcript?: string;
}

export interface FrequencyEntry extends DescribedVariant {
  source: string;
  alleleFrequency?: number;
}

export interface FrequencyPositionSummary extends Noted {
  entries: FrequencyEntry[];
}

/** "Pop" counts population reference samples, "Oth" all others. */
export type CarrierCounts = Record<`${'het' | 'hom'}${'Pop' | 'Oth'}${'Pass' | 'Filt'}`, number>;

export type SamplesPositionEntry = DescribedVariant & CarrierCounts;

export interface SamplesPositionSummary extends Noted {
  entries: SamplesPositionEntry[];
}

export interface CbioportalEntry extends GenomicVariant {
  sampleCount: number;
  patientCount?: number;
  studyCount: number;
  cancerTypeCount: number;
  o4Level?: 'none' | 'supporting_low' | 'supporting' | 'supporting_high' | 'moderate';
  o4Reason?: string;
  avgVaf?: number;
  maxVaf?: number;
  topCancers?: { cancer_type: string; cancer_type_detailed?: string; sample_count: number }[];
  topStudies?: { study_id: string; study_name?: string; sample_count: number }[];
}

export interface CbioportalPositionSummary {
  entries: CbioportalEntry[];
}
