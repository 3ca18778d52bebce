// What the service says about a copy-number variant. Any member of an answer may be missing.
import type {
  DosageSensitivityEvidence,
  GenccClassification,
  PathogenicityLevel,
  StructuralVariantType,
  TranscriptOverlapKind,
} from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import type { RecordDataSet } from '#shared/variant-record';

export type RangePair = Pick<GenomicRange, 'start' | 'end'>;

/** As it was typed: nothing says that the chromosome exists, or that the start comes first. */
export interface CnvRange extends GenomicRange {
  genome: string;
  svtype?: 'DEL' | 'DUP';
}

export interface SampleReference {
  id: number;
  name: string;
}

export interface CnvMatchGroup {
  id?: string | number;
  /** A call has no `sample` when the asker may not see it. */
  cnvs?: { type?: string; sample?: SampleReference; bf?: number; readsRatio?: number }[];
}

export interface CnvAnnotation {
  userQuery?: string;
  /** The build of the query, when that is not hg38. */
  liftedFrom?: string;
  /** On hg38, the chromosome without "chr". */
  cnvChange?: GenomicRange & { svType?: StructuralVariantType };
  acmg?: CnvClassification;
  annotations?: CnvOverlapData;
}

/** The reports are markup. */
export interface CnvClassification {
  pathogenicityLevel?: PathogenicityLevel;
  score?: number;
  report?: string;
  criteriaData?: { criterium?: string; met?: boolean; points?: number; report?: string }[];
}

export interface CnvOverlapData extends RangePair {
  svType?: StructuralVariantType;
  overlappedGenes?: OverlappedGene[];
  gnomadSvEntries?: GnomadSvEntry[];
  clinvarSvEntries?: ClinvarSvEntry[];
  clingenRecurrentCurations?: ClingenRecurrentCuration[];
  clingenRegionCurations?: ClingenRegionCuration[];
  dataSets?: RecordDataSet[];
}

export interface OverlappedGene extends GenomicRange {
  hgncId?: number;
  /** The one that `overlapType` is about. Without it, that is the gene. */
  transcript?: { start: number; end: number };
  overlapType?: TranscriptOverlapKind;
  overlappedGenePart?: {
    overlapType?: TranscriptOverlapKind;
    cdsFractionLost?: number;
    exonsFractionLost?: number;
    readingFrameDestroyed?: boolean;
  };
  geneSummaryLongCarrier?: GeneSummary;
}

export interface GeneSummary {
  symbol?: string;
  lof_pLI?: number;
  decipherHi?: number;
  clingenHi?: DosageSensitivityEvidence;
  clingenTs?: DosageSensitivityEvidence;
  /** What the two are about. */
  clingenHiDisease?: NamedDisease;
  clingenTsDisease?: NamedDisease;
  phaplo?: number;
  ptriplo?: number;
  proteinCoding?: boolean;
  maneSelectEnsemblId?: string;
  diseaseAssociations?: GeneDiseaseAssociation[];
}

interface NamedDisease {
  /** Like "MONDO:0008087". */
  id: string;
  name: string;
}

export interface GeneDiseaseAssociation {
  diseaseName?: string;
  classification?: GenccClassification;
  inheritanceMode?: string;
  diseaseId?: string;
}

/** A record of an outside source. Its kind shows in which keys it has, whatever their values. */
export interface CnvOverlapRegion extends GenomicRange {
  id?: string;
  name?: string;
  overlapType?: string;
  coveredFraction?: number;
  svType?: string;
  type?: string;
}

export interface GnomadSvEntry extends CnvOverlapRegion {
  af: number | null;
  ac: number | null;
  an: number | null;
  freqHet?: number;
  freqHomalt?: number;
  nhomalt?: number;
}

export interface ClingenRecurrentCuration extends CnvOverlapRegion {
  name: string;
}

export interface ClingenRegionCuration extends CnvOverlapRegion {
  haploinsufficiencyScore: DosageSensitivityEvidence | null;
  triplosensitivityScore: DosageSensitivityEvidence | null;
  haploinsufficiencyDiseaseId?: string;
  triplosensitivityDiseaseId?: string;
}

export interface ClinvarSvEntry extends CnvOverlapRegion {
  variationId: string | number;
  alleleId: string | number;
  clinicalSignificance?: string;
  clinicalReviewStatus?: string;
  clinicalDiseaseName?: string;
}
