// All that is known about one variant, as the variant search answers it. Every member may be absent.
import type { VariantClassification } from '#shared/acmg';
import type { SavedAcmgClassification } from '#shared/saved-classification';
import type { AcmgStrength, ParsedQueryType, PathogenicityLevel } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { StandardAnnotationField } from '#shared/standard-annotation-field';

/** The chromosome has no "chr", and the mitochondrion is "M". */
export type VariantPosition = Required<GenomicVariant>;

export interface VariantSearchResult {
  title?: string;
  description?: string;
  userQuery?: string;
  userQueryType?: ParsedQueryType;
  userQueryWarning?: { message?: string };
  errorMessage?: string;
  /** Truthy when the query could not be annotated. */
  error?: unknown;
  /** Set when the query was lifted over to hg38. */
  lifted?: string;
  /** As "17-7675088-C-T", on hg38. More than one: the query was ambiguous, and the first is answered. */
  possibleMappings?: { variants?: string[] };
  otherNames?: string[];
  redirectUrl?: string;
  canonicalUrl?: string;
  /** "17-7675088-C-T", on hg38. Absent with `position`. */
  canonicalChange?: string;
  /** On hg38. An hg19 variant that cannot be lifted over has none. */
  position?: VariantPosition;
  positionHg19?: Omit<VariantPosition, 'genome'>;
  genes?: GeneDescription[];
  userClassifications?: SavedAcmgClassification[];
  model?: VariantModel;
  details?: VariantDetails;
  /** With this list, an absent value is a finding only where its data set is "full". */
  dataSets?: RecordDataSet[];
}

export type RecordDataSetId =
  | 'file'
  | 'genes'
  | 'sequence'
  | 'clinvar'
  | 'frequencies'
  | 'scores'
  | 'constraint'
  | 'conservation'
  | 'mitomap'
  | 'gene-disease'
  | 'publications'
  | 'mavedb'
  | 'classification'
  | 'dosage'
  | 'dosage-predictors'
  | 'gnomad-cnvs'
  | 'clinvar-cnvs'
  | 'clingen-recurrent'
  | 'clingen-regions';

export interface RecordDataSet {
  id: RecordDataSetId;
  /** For "file", the name of the user's file that answered. Its state is "none" when none did. */
  name: string;
  state: 'full' | 'part' | 'none';
  /** A sentence for the screen: which part is there, or that nothing is. */
  note: string;
}

export interface GeneDescription {
  hgnc?: number;
  /** Tells apart the genes that have no number. */
  symbol?: string;
  description?: string;
  summary?: string;
}

export interface VariantModel {
  computationalScores?: Partial<Record<PredictorKey, ComputationalScore>>;
  computationalScoresSummary?: Partial<
    Record<
      'pathogenic' | 'uncertain' | 'benign' | 'splicingPathogenic' | 'splicingUncertain' | 'splicingBenign',
      number
    >
  >;
  publicationsCount?: number;
  variantsListsVariantPresence?: ListPresence;
  genesListsGenePresence?: ListPresence;
  geneCcs?: GenccGene[];
  maxEntScanVariantData?: { contextRef?: string; contextAlt?: string };
  geneSymbolWithCriteriaSpecificationRegistry?: string[];
  localPopulations?: LocalPopulation[];
}

export type PredictorKey =
  | 'alphamissense'
  | 'apogee2'
  | 'bayesDel_addAF'
  | 'bayesDel_noAF'
  | 'cadd'
  | 'cardiacboost_arm'
  | 'cardiacboost_cm'
  | 'dann'
  | 'dbscSNV1_ADA'
  | 'dbscSNV1_RF'
  | 'deogen2'
  | 'eigen'
  | 'eigenPC'
  | 'fathmm'
  | 'hmtvar'
  | 'list_S2'
  | 'm_CAP'
  | 'metaRNN'
  | 'metaSVM'
  | 'mitotip'
  | 'mutationAssessor'
  | 'primateAI'
  | 'provean'
  | 'revel'
  | 'sift'
  | 'sift4G';

export interface ComputationalScore {
  /** The predictor's name. */
  source?: string;
  /** A text holds one or more numbers between ";", with "." for a missing one. */
  value?: number | string;
  /** The predictor's own letters or words. */
  pred?: string;
  significance?: PathogenicityLevel;
  acmgLevel?: AcmgStrength;
}

export interface MonitoredList {
  id: number;
  identifier: string;
  title?: string;
}

/** Which of the monitored lists hold an item, and which do not. */
export interface ListPresence {
  present?: MonitoredList[];
  absent?: MonitoredList[];
}

export interface GenccGene {
  geneSymbol?: string;
  hgncId?: number;
  entries?: {
    diseaseTitle?: string;
    inheritanceModes?: string[];
    classificationTitles?: string[];
    submitterTitle?: string;
  }[];
}

export interface AlleleCounts {
  af?: number;
  ac?: number;
  an?: number;
}

export interface LocalPopulation extends AlleleCounts {
  sourceCode: string;
  name: string;
  hom?: number;
  /** Where the numbers come from. */
  url?: string;
}

/** Histograms are lists, or texts of counts between "|". */
export type StandardAnnotations = Partial<Record<StandardAnnotationField, number | string | number[] | null>>;

export interface VariantDetails {
  standardAnnotations?: StandardAnnotations;
  classification?: VariantClassification;
  /** On every transcript that is known. Where one consequence is needed, it is the first. */
  effects?: TranscriptEffect[];
  /** The one that the classification was made on, where that is not the one which is shown. */
  judgedTranscript?: string;
  /** The transcript in which the change can be drawn. With `dataSets`, no other can. */
  drawableTranscript?: string;
  clinvar?: ClinvarSummary;
  clinvarRaw?: ClinvarRaw;
  possibleClinvar?: PossibleClinvar;
  mito?: MitoData;
  hgmd?: unknown;
  dbnsfp?: DbnsfpData;
  branchpoint?: { laBranchorScore?: number; bpHunterScore?: number };
  mavedb?: MavedbEvidence;
  kwtAlleleFrequency?: AlleleCounts;
}

export interface TranscriptEffect {
  /** "NM_…", "NR_…", "ENST…", or the "YP_…" of a mitochondrial protein. A gene without transcripts has none. */
  transcript?: string;
  canonical?: boolean;
  geneSymbol?: string;
  hgncId?: number;
  hgvsCoding?: string;
  hgvsProtein?: string;
  /** Sequence Ontology terms. */
  effectTypes?: string[];
  exonRank?: number;
  exonsInTranscript?: number;
  /** MANE's id, where the transcript is one of MANE's. */
  maneSelect?: string;
  manePlusClinical?: string;
  proteinId?: string;
  uniprot?: string[];
  tsl?: string;
  appris?: string;
  aaRef?: string;
  aaAlt?: string;
  proteinStart?: number;
}

export interface ClinvarSummary {
  clinicalSignificance?: string;
  reviewStatus?: string;
  countPathogenic?: number;
  countUncertain?: number;
  countBenign?: number;
  countOther?: number;
}

/** An entry that may be the same indel, written at another place of a repeat. */
export interface PossibleClinvar {
  /** Like "13-20189546-AC-A", in hg38. */
  variant: string;
  clinicalSignificance: string;
}

export interface ClinvarRaw {
  variationId?: number;
  grouped?: { submissions?: ClinvarSubmission[] }[];
}

export interface ClinvarSubmission {
  clinicalSignificance?: string;
  reviewStatus?: string;
  /** A source, ":" and the disease. */
  reportedPhenotypeInfo?: string;
  submitter?: string;
  dateLastEvaluated?: string;
  description?: string;
  scv?: string;
}

export interface MitoData {
  afMito?: number;
  acMito?: number;
  afGnomadHomMito?: number;
  acGnomadHomMito?: number;
  afGnomadHetMito?: number;
  acGnomadHetMito?: number;
  anGnomadMito?: number;
  filterGnomadMito?: string;
  diseaseMito?: string;
  diseaseMitoStatus?: string;
  diseaseMitoPublications?: string;
}

type DbnsfpCohort = 'twinsuk' | 'alspac' | 'esp6500_AA' | 'esp6500_EA' | 'exAC';
export type DbnsfpScore = `${'polyphen2_HDIV' | 'vest4' | 'mutPred' | 'mvp' | 'mpc' | 'clinPred'}_score` | 'gerp___RS';

export type DbnsfpData = Partial<
  Record<`${DbnsfpCohort}_${'AF' | 'AC'}`, number> &
    Record<DbnsfpScore, number | string> &
    Record<'polyphen2_HDIV_pred' | 'clinPred_pred' | 'mutPred_Top5features', string>
>;

export interface MavedbEvidence {
  assayResults?: MavedbAssayResult[];
  hasConflictingEvidence?: boolean;
}

export interface MavedbAssayResult {
  accession: string;
  scoreSetTitle?: string;
  geneSymbol?: string;
  scoreSetUrn?: string;
  clingenAlleleId?: string;
  experimentTitle?: string;
  score?: number;
  hgvsPro?: string;
  tier?: 'ACMG_CALIBRATED' | 'FUNCTIONAL_CLASS_ONLY' | 'RAW_SCORE_ONLY';
  calibrations?: MavedbCalibration[];
  scoreDistribution?: MavedbScoreDistribution;
}

/** With a criterion it is an ACMG calibration, without one a functional class. */
export interface MavedbCalibration {
  criterion?: string;
  strength?: string;
  researchUseOnly?: boolean;
  calibrationTitle?: string;
  containingClass?: string;
  calibrationUrl?: string;
  topClassification?: string;
}

export interface MavedbScoreDistribution extends Partial<
  Record<'min' | 'p01' | 'p05' | 'p25' | 'median' | 'p75' | 'p95' | 'p99' | 'max', number>
> {
  bins?: { lo?: number; hi?: number; count?: number }[];
}
