// The notebook of one sample, as it travels between page and server.
import type {
  EntryState,
  FileType,
  GenomeVersion,
  SampleRole,
  VariantTier,
  WorkspaceHistoryEventType,
  WorkspaceStatus,
  WorkspaceVariantType,
  Zygosity,
} from '#shared/enumerations';
import type { FileRef } from '#shared/file-ref';

/** The author of a change. Nobody signed in is an empty id and the name "Anonymous". */
export interface WorkspaceActor {
  userPublicId: string;
  displayName: string;
}

/** What a report says of the patient's sample, beside the name that the notebook holds. */
export interface ReportSubject {
  patientSex: string;
  primaryDiagnosis: string;
  hpoTerms: readonly string[];
  collectionDate: string;
}

export interface Workspace {
  id: string;
  name?: string;
  status: WorkspaceStatus;
  /** The number of its newest change. Looking at a file is none. */
  revision?: number;
  /** The same of the changes that were not made from the page that asks. */
  othersRevision?: number;
  samplePublicId?: string;
  sampleName?: string;
  /** Kept when the notebook was signed, whatever becomes of the sample. */
  subject?: ReportSubject;
  phenotype?: WorkspacePhenotype;
  assignment?: WorkspaceActor;
  createdBy?: WorkspaceActor;
  assignedTo?: WorkspaceActor;
  createdAt?: string;
  reviewAt?: string;
  finalAt?: string;
  archivedAt?: string;
  files?: WorkspaceFile[];
  variants?: WorkspaceVariant[];
  report?: WorkspaceReport;
}

export interface WorkspaceList {
  workspaces?: Workspace[];
}

export interface WorkspacePhenotype {
  description?: string;
  hpoTerms?: string[];
}

export interface WorkspaceReport {
  /** In report order; each names the `id` of a `WorkspaceVariant`. */
  variants?: { variantId: string }[];
  reportText?: string;
}

export interface WorkspaceFile {
  id: string;
  fileRef?: FileRef;
  fileType?: FileType;
  label?: string;
}

/** A table row's identifier columns as compact JSON. Compared byte for byte. */
export type VariantKey = string;

export interface VariantRef {
  type: WorkspaceVariantType;
  /** The source id of the table tab that the variant came from. */
  sourceId: string;
  variantId: VariantKey;
}

export interface WorkspaceVariant {
  id: string;
  variantRef: VariantRef;
  currentTier?: VariantTier;
  comments?: VariantComment[];
  involvedRoles?: SampleRole[];
  status?: EntryState;
  variantOfInterest?: boolean;
  hypothesis?: VariantHypothesis;
  reportComment?: { text?: string };
  variantSnapshot?: VariantSnapshot;
  /** A removed variant may stay in the list with this set. */
  isRemoved?: boolean;
  /** The public id of the sample whose file it was from, where that file was deleted. */
  fileDeletedFrom?: string;
}

export interface VariantComment {
  id: string;
  author?: { id?: string; displayName?: string };
  createdAt?: string;
  text: string;
}

export interface VariantHypothesis {
  summary: string;
  actor?: WorkspaceActor;
}

/** The facts of a table row, copied when it was added. Absent means unknown, never zero. */
export interface VariantSnapshot {
  variantType?: WorkspaceVariantType;
  /** The build of the file that the coordinates belong to, where it was known. */
  genome?: GenomeVersion;
  /** The file does not say so: its coordinates only count as of that build. */
  genomeAssumed?: boolean;
  /** In place of a build: what showed that the file is neither hg38 nor hg19. */
  otherGenome?: string;
  /** Annotations that were looked up on hg38, while the file counts as on another build: the user may have erred. */
  hg38Facts?: Pick<VariantSnapshot, 'gene' | 'genes' | 'clinvarData'>;
  /** Of the file that the row was in. */
  fileName?: string;
  chromosome?: string;
  start?: number;
  /** The file says where the change starts, beside its alleles. Else their position is that of the base before. */
  isFirstBase?: true;
  end?: number;
  ref?: string;
  alt?: string;
  /** Of a line with several alternate alleles: all its alleles, the reference first, as its calls number them. */
  lineAlleles?: string[];
  variantDisplay?: string;
  gene?: { symbol?: string; hgncId?: string | number };
  genes?: { symbol?: string }[];
  transcript?: string;
  hgvsC?: string;
  hgvsP?: string;
  /** The first is the one that lists and reports show. */
  observations?: VariantObservation[];
  effects?: string[];
  inheritance?: string[];
  acmgClassification?: { classification?: string; score?: number; criteriaMet?: string[] };
  userGeneLists?: string[];
  userVariantLists?: string[];
  clinvarData?: ClinvarData;
  frequencies?: PopulationFrequency[];
  cnvType?: string;
  size?: number;
  /** A rank, or a text such as "3/12" where the file has one. */
  exon?: number | string;
  intron?: number | string;
  exonsCount?: number;
  /** `text` holds what is more than one number, such as "deleterious(0.01)". */
  variantScores?: { tool: string; score?: number; text?: string }[];
  variantSpliceScores?: { score?: number }[];
}

export interface VariantObservation {
  deNovo?: boolean;
  /** As the table shows it. */
  genotype?: string;
  /** As the file writes it, where the table has recoded it for the row's allele. */
  writtenGenotype?: string;
  /** The call has an alternate allele that is not the variant's, which `genotype` gives as 0. */
  hasOtherAllele?: boolean;
  zygosity?: Zygosity;
  qualityScore?: number | string;
  qualityKind?: 'GENOTYPE_QUALITY' | 'QUALITY' | 'CNV_CONFIDENCE';
  readDepth?: number;
  sampleId?: string;
  /** The name in the file, wherever the call could be another's than the patient's. */
  sampleName?: string;
  sampleRole?: SampleRole;
  vaf?: number;
}

/** The counts are submissions: pathogenic, likely pathogenic, benign, likely benign, uncertain. */
export interface ClinvarData {
  significance?: string;
  /** The diseases; in older notebooks the significance. */
  clinvarPhenotype?: string;
  p?: number;
  lp?: number;
  b?: number;
  lb?: number;
  us?: number;
}

export interface PopulationFrequency {
  database: string;
  af?: number;
  ac?: number;
  homozygotes?: number;
}

export interface WorkspaceHistoryEvent {
  workspaceId: string;
  workspaceName?: string;
  workspaceEventType: WorkspaceHistoryEventType;
  description?: string;
  date: string;
  actor?: WorkspaceActor;
}
