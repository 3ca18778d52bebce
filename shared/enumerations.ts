// The closed vocabularies of the data model. The texts travel unchanged in requests and stored records,
// and screens offer them in the order written here.

/** Named members whose texts equal their names. */
function enumeration<const Text extends string>(...texts: Text[]): { readonly [Name in Text]: Name };
// @__NO_SIDE_EFFECTS__
function enumeration(...texts: string[]): Record<string, string> {
  return Object.fromEntries(texts.map((text) => [text, text]));
}

type Member<Enumeration> = Enumeration[keyof Enumeration];

/** The member with exactly this text. Servers may send texts that are none. */
export function memberFor<Text extends string>(
  members: Readonly<Record<string, Text>>,
  text: unknown,
): Text | undefined {
  return Object.values(members).find((member) => member === text);
}

// Genomes, samples and analyses

export const GenomeVersion = { HG19: 'hg19', HG38: 'hg38', HS1: 'hs1' } as const;
export type GenomeVersion = Member<typeof GenomeVersion>;

export const ExperimentType = enumeration(
  'TRIO',
  'JOINT',
  'PAIR',
  'WGS',
  'AMPLICON',
  'METHYLATION',
  'RNASEQ',
  'ENRICHMENT',
  'ENRICHMENT_FROM_BAM',
  'OTHER',
  'VCF',
  'MULTI',
);
export type ExperimentType = Member<typeof ExperimentType>;

export const SampleSexType = { MALE: 'male', FEMALE: 'female', INTERSEX: 'intersex', UNKNOWN: 'unknown' } as const;
export type SampleSexType = Member<typeof SampleSexType>;

export const SampleSourceType = enumeration('BLOOD', 'SALIVA', 'TISSUE_FROZEN', 'TISSUE_FFPE', 'OTHER');
export type SampleSourceType = Member<typeof SampleSourceType>;

export const SampleRole = enumeration('PROBAND', 'MOTHER', 'FATHER', 'SIBLING', 'TUMOR', 'NORMAL');
export type SampleRole = Member<typeof SampleRole>;

export const SampleTask = enumeration(
  'REANNOTATE',
  'PURGE',
  'REANNOTATE_AND_CNV2',
  'CNV2',
  'WES',
  'MAIN',
  'PURGE_AND_MAIN',
  'CNV_GATK_TSV',
  'HLA',
  'PINDEL',
  'SUBMIT_STATISTICS_HG38',
  'STATUS',
  'PHARM_REPORT',
  'SNVSTORY',
  'PCGR',
  'MITOSALT',
  'ARCHIVE',
);
export type SampleTask = Member<typeof SampleTask>;

export const SampleEventType = enumeration(
  'comment',
  'clinical_note',
  'lab_result',
  'status_change',
  'protocol_update',
  'merge',
  'analyze_created',
  'modify',
  'task',
  'share',
  'sample_edit',
  'variants_db_removal',
  'population_db_add',
  'population_db_removal',
  'unshare',
  'sample_delete',
  'sample_recompute',
  'sample_restore',
  'sample_label',
  'sample_reset',
  'sample_status_computations',
  'sample_created',
  'reads_attached',
  'sample_statistics',
  'sample_unshare',
  'sample_share',
  'job_queued',
  'job_submitted',
  'job_succeeded',
  'job_failed',
  'job_cancelled',
  'drive_import_queued',
  'drive_import_failed',
  'workspace_coarse',
  'workspace_detail',
);
export type SampleEventType = Member<typeof SampleEventType>;

export const OrchestratorJobStatus = enumeration(
  'QUEUED',
  'SUBMITTING',
  'RETRY_PENDING',
  'PENDING',
  'RUNNING',
  'SUCCEEDED',
  'FAILED',
  'CANCELLED',
);
export type OrchestratorJobStatus = Member<typeof OrchestratorJobStatus>;

export const FileTransferState = enumeration(
  'QUEUED',
  'TRANSFERRING',
  'RETRY_PENDING',
  'REGISTERING',
  'CANCEL_REQUESTED',
  'SUCCEEDED',
  'FAILED',
  'CANCELLED',
);
export type FileTransferState = Member<typeof FileTransferState>;

export const ImportDestination = enumeration('READS', 'ART');
export type ImportDestination = Member<typeof ImportDestination>;

export const ManagedFileType = enumeration('DOCX_TEMPLATE', 'BED_TARGET');
export type ManagedFileType = Member<typeof ManagedFileType>;

export const TrackFileType = enumeration('BAM', 'BED', 'VCF', 'CRAM');
export type TrackFileType = Member<typeof TrackFileType>;

export const LiftoverQueryKind = enumeration('INTERVAL', 'VARIANT', 'POINT', 'UNKNOWN');
export type LiftoverQueryKind = Member<typeof LiftoverQueryKind>;

export const ParsedQueryType = enumeration(
  'GENOME_VARIANT',
  'HGNC',
  'GENE',
  'TRANSCRIPT',
  'RS',
  'CA',
  'POSITION',
  'SAMPLE',
  'GENE_VARIANT',
  'TRANSCRIPT_VARIANT',
  'HGVS',
  'GENOME_SPDI',
  'UNKNOWN',
  'CNV',
  'ERROR',
);
export type ParsedQueryType = Member<typeof ParsedQueryType>;

// Tables and queries

export const Operator = enumeration(
  'EQUAL',
  'NOT_EQUAL',
  'LESS_THAN',
  'LESS_THAN_OR_EQUAL',
  'GREATER_THAN',
  'GREATER_THAN_OR_EQUAL',
  'LIKE',
  'LIKE_ANY',
  'NOT_LIKE',
  'NOT_LIKE_ANY',
  'EMPTY',
  'IN',
  'NOT_IN',
  'CONTAINS',
  'NOT_CONTAINS',
  'CONTAINS_ANY',
  'NOT_CONTAINS_ANY',
  'NOT_EMPTY',
  'NOOP',
);
export type Operator = Member<typeof Operator>;

export const LogicOperator = enumeration('AND', 'OR');
export type LogicOperator = Member<typeof LogicOperator>;

export const BackendColumnType = enumeration('STRING', 'INTEGER', 'FLOAT', 'BOOLEAN', 'ENUM', 'FREQUENCY', 'TEXT');
export type BackendColumnType = Member<typeof BackendColumnType>;

export const ColumnNumberFormat = enumeration(
  'INTEGER',
  'DECIMAL',
  'DECIMAL_0_1',
  'DECIMAL_0_1_HIGH_PRECISION',
  'SCIENTIFIC',
  'PERCENTAGE',
  'TEXT',
);
export type ColumnNumberFormat = Member<typeof ColumnNumberFormat>;

export const TextStyle = enumeration('DEFAULT', 'MONOSPACE');
export type TextStyle = Member<typeof TextStyle>;

export const WidthUnit = enumeration('PX', 'CH');
export type WidthUnit = Member<typeof WidthUnit>;

export const ColorScaleKind = enumeration('GRADIENT', 'THRESHOLD');
export type ColorScaleKind = Member<typeof ColorScaleKind>;

export const ColumnSemantic = enumeration(
  'VARIANT_ID',
  'RECORD_ID',
  'ROW_ID',
  'CHROMOSOME',
  'START',
  'END',
  'POSITION',
  'CONTIG',
  'CHROMOSOME_2',
  'START_2',
  'END_2',
  'CYTOBAND',
  'VARIANT_TYPE',
  'SUBTYPE',
  'EVENT_TYPE',
  'REFERENCE_ALLELE',
  'ALTERNATE_ALLELE',
  'HGVS_G',
  'HGVS_C',
  'HGVS_P',
  'GENE_SYMBOL',
  'GENE_HGNC_ID',
  'GENE_ID',
  'TRANSCRIPT_ID',
  'EXON_NUMBER',
  'INTRON_NUMBER',
  'REGION',
  'FUNCTIONAL_CLASS',
  'CONSEQUENCE',
  'CLINICAL_SIGNIFICANCE',
  'ACMG_CLASSIFICATION',
  'ACMG_SCORE',
  'ACMG_CRITERIA',
  'DISEASE',
  'PHENOTYPE',
  'INHERITANCE',
  'OMIM_ID',
  'ORPHA_ID',
  'SAMPLE_ID',
  'GENOTYPE',
  'ZYGOSITY',
  'PHASE',
  'QUALITY',
  'FILTER',
  'READ_DEPTH',
  'ALLELE_DEPTH',
  'REFERENCE_READ_DEPTH',
  'ALTERNATE_READ_DEPTH',
  'ALLELE_BALANCE',
  'VARIANT_ALLELE_FREQUENCY',
  'GENOTYPE_QUALITY',
  'ALLELE_COUNT',
  'ALLELE_NUMBER',
  'ALLELE_FREQUENCY',
  'HETEROZYGOUS_COUNT',
  'HOMOZYGOUS_REFERENCE_COUNT',
  'HOMOZYGOUS_ALTERNATE_COUNT',
  'HEMIZYGOUS_COUNT',
  'IN_SILICO_PREDICTOR_NAME',
  'IN_SILICO_PREDICTOR_SCORE',
  'IN_SILICO_PREDICTOR_PREDICTION',
  'SPLICE_PREDICTOR_NAME',
  'SPLICE_PREDICTOR_SCORE',
  'SPLICE_PREDICTOR_PREDICTION',
  'CONSERVATION_SCORE',
  'DBSNP_ID',
  'CLINVAR_ID',
  'COSMIC_ID',
  'COPY_NUMBER',
  'COPY_NUMBER_STATE',
  'LOG2_COPY_RATIO',
  'FOLD_CHANGE',
  'CNV_TYPE',
  'CNV_CONFIDENCE',
  'SEGMENT_MEAN',
  'SEGMENT_COUNT',
  'PROBES',
  'BIN_COUNT',
  'AFFECTED_GENES',
  'OVERLAPPING_GENES',
  'SV_TYPE',
  'SV_LENGTH',
  'BREAKEND_1',
  'BREAKEND_2',
  'MATE_ID',
  'ORIENTATION',
  'STRAND',
  'STRAND_1',
  'STRAND_2',
  'SUPPORTING_READS',
  'SPLIT_READS',
  'DISCORDANT_PAIRS',
  'HETEROPLASMY_LEVEL',
  'NOTE',
  'COMMENT',
);
export type ColumnSemantic = Member<typeof ColumnSemantic>;

export const TableVariantType = enumeration('SNV_KWT', 'MT_KWT', 'CNV_KWT', 'CNV_DECON', 'CNV_CNVKIT', 'SV_MANTA');
export type TableVariantType = Member<typeof TableVariantType>;

export const FileType = enumeration(
  'BAM',
  'CRAM',
  'VCF',
  'BED',
  'PARQUET',
  'BIGWIG',
  'BIGBED',
  'TSV',
  'CSV',
  'XLSX',
  'JSON',
  'TXT',
  'HTML',
  'PDF',
  'PNG',
  'JPG',
  'SVG',
  'OTHER',
);
export type FileType = Member<typeof FileType>;

// Workspaces

export const WorkspaceStatus = enumeration('DRAFT', 'REVIEW', 'FINAL', 'ARCHIVED');
export type WorkspaceStatus = Member<typeof WorkspaceStatus>;

export const WorkspaceVariantType = enumeration(
  'NUCLEAR_SNV',
  'NUCLEAR_CNV',
  'ROH',
  'NUCLEAR_SV',
  'UPD',
  'MT_SNV',
  'MT_SV',
);
export type WorkspaceVariantType = Member<typeof WorkspaceVariantType>;

export const VariantTier = enumeration('TIER_1', 'TIER_2', 'TIER_3', 'TIER_4', 'TIER_NA');
export type VariantTier = Member<typeof VariantTier>;

export const EntryState = enumeration('ACTIVE', 'REMOVED');
export type EntryState = Member<typeof EntryState>;

export const Zygosity = enumeration(
  'HOMOZYGOUS',
  'HETEROZYGOUS',
  'SOMATIC',
  'UNKNOWN',
  'REFERENCE',
  'HEMIZYGOUS',
  'OTHER',
);
export type Zygosity = Member<typeof Zygosity>;

export const WorkspaceHistoryEventType = enumeration(
  'WORKSPACE_CREATED',
  'WORKSPACE_CLONED',
  'STATUS_CHANGE',
  'WORKSPACE_ASSIGNED',
  'WORKSPACE_UNASSIGNED',
  'TIER_CHANGE',
  'COMMENT_ADDED',
  'VARIANT_ADDED',
  'VARIANT_REMOVED',
  'VARIANT_UPDATED',
  'METADATA_UPDATED',
  'PHENOTYPE_UPDATED',
  'FILE_ADDED',
  'FILE_REMOVED',
  'VARIANT_INTEREST_CHANGED',
  'HYPOTHESIS_SET',
  'HYPOTHESIS_REMOVED',
  'REPORT_VARIANT_ADDED',
  'REPORT_VARIANT_REMOVED',
  'REPORT_COMMENT_UPDATED',
  'REPORT_TEXT_UPDATED',
);
export type WorkspaceHistoryEventType = Member<typeof WorkspaceHistoryEventType>;

// Classification and annotation

export const PathogenicityLevel = enumeration(
  'Pathogenic',
  'Likely_pathogenic',
  'Uncertain_significance',
  'Likely_benign',
  'Benign',
);
export type PathogenicityLevel = Member<typeof PathogenicityLevel>;

export const ClassificationType = enumeration('PASS', 'NOT_MET', 'NOT_EVALUATED', 'EXCLUDED');
export type ClassificationType = Member<typeof ClassificationType>;

export const AcmgStrength = enumeration('SUPPORTING', 'MODERATE', 'STRONG', 'VERY_STRONG', 'STAND_ALONE');
export type AcmgStrength = Member<typeof AcmgStrength>;

export const VariantImpact = enumeration('HIGH', 'MODERATE', 'LOW', 'MODIFIER');
export type VariantImpact = Member<typeof VariantImpact>;

export const StructuralVariantType = enumeration('DEL', 'DUP', 'INS', 'INV', 'CNV', 'BND');
export type StructuralVariantType = Member<typeof StructuralVariantType>;

export const TranscriptOverlapKind = enumeration(
  'FULL',
  'PARTIAL',
  'NONE',
  'FIVE_UTR_ONLY',
  'FIVE_UTR_WITH_CDS',
  'PARTIAL_LAST_EXON_NO_CDS',
  'PARTIAL_LAST_EXON',
  'FULL_LAST_EXON_WITH_PREVIOUS_EXONS',
  'INTERNAL',
  'UNKNOWN',
);
export type TranscriptOverlapKind = Member<typeof TranscriptOverlapKind>;

export const DosageSensitivityEvidence = enumeration(
  'SUFFICIENT_EVIDENCE',
  'SOME_EVIDENCE',
  'LITTLE_EVIDENCE',
  'AUTOSOMAL_RECESSIVE_PHENOTYPE',
  'NO_EVIDENCE_AVAILABLE',
  'DOSAGE_SENSITIVITY_UNLIKELY',
);
export type DosageSensitivityEvidence = Member<typeof DosageSensitivityEvidence>;

export const GenccClassification = enumeration(
  'DEFINITIVE',
  'STRONG',
  'MODERATE',
  'SUPPORTIVE',
  'LIMITED',
  'ANIMAL',
  'DISPUTED',
  'NO_KNOWN',
  'REFUTED',
);
export type GenccClassification = Member<typeof GenccClassification>;

export const EvidenceClassification = enumeration(
  'DEFINITIVE',
  'STRONG',
  'MODERATE',
  'SUPPORTIVE',
  'LIMITED',
  'DISPUTED',
  'REFUTED',
  'ANIMAL',
  'NO_KNOWN',
);
export type EvidenceClassification = Member<typeof EvidenceClassification>;

export const InheritanceMode = enumeration(
  'AD',
  'AD_Imprinting',
  'AR',
  'BG',
  'Digenic',
  'Maternal',
  'Methylation',
  'Mitochondrial',
  'Multigenic',
  'SD',
  'SM',
  'XL',
  'XLD',
  'XLR',
  'YL',
  'Unknown',
);
export type InheritanceMode = Member<typeof InheritanceMode>;

export const UniprotFeatureType = enumeration(
  'sequence_variant',
  'strand',
  'helix',
  'modified_residue',
  'region_of_interest',
  'sequence_conflict',
  'mutagenesis_site',
  'splice_variant',
  'binding_site',
  'compositionally_biased_region',
  'chain',
  'transmembrane_region',
  'domain',
  'turn',
  'topological_domain',
  'disulfide_bond',
  'glycosylation_site',
  'repeat',
  'zinc_finger_region',
  'cross_link',
  'short_sequence_motif',
  'signal_peptide',
  'active_site',
  'coiled_coil_region',
  'site',
  'initiator_methionine',
  'lipid_moiety_binding_region',
  'propeptide',
  'DNA_binding_region',
  'transit_peptide',
  'peptide',
  'intramembrane_region',
  'non_terminal_residue',
  'non_standard_amino_acid',
  'non_consecutive_residues',
);
export type UniprotFeatureType = Member<typeof UniprotFeatureType>;

// Hub, accounts and administration

export const AnnotationKeyType = enumeration(
  'VARIANT',
  'POSITION',
  'REGION',
  'GENE_HGNC',
  'TRANSCRIPT',
  'TRANSCRIPT_POSITION',
  'TRANSCRIPT_RANGE',
  'TRANSCRIPT_CHANGE',
  'VARIANT_TRANSCRIPT',
  'STRUCTURAL_VARIANT',
);
export type AnnotationKeyType = Member<typeof AnnotationKeyType>;

export const DataLicenseType = enumeration(
  'NOT_SPECIFIED',
  'CC_BY_4_0',
  'CC_BY_SA_4_0',
  'CC_BY_NC_4_0',
  'CC_BY_NC_SA_4_0',
  'CC0',
  'ODC_BY',
  'ODC_ODbL',
  'ODC_PDDL',
  'APACHE_2_0',
  'MIT',
  'GPL_3_0',
  'LGPL_3_0',
  'BSD_3_CLAUSE',
  'UNLICENSE',
  'OTHER',
);
export type DataLicenseType = Member<typeof DataLicenseType>;

export const UploadedFileState = enumeration('ACTIVE', 'DURING_UPLOAD', 'INVALID', 'DELETED');
export type UploadedFileState = Member<typeof UploadedFileState>;

export const AccountPlan = enumeration(
  'BLOCKED',
  'ANONYMOUS',
  'SMALL',
  'SMALL_COMMERCIAL',
  'MODERATE',
  'MODERATE_COMMERCIAL',
  'LARGE',
  'LARGE_COMMERCIAL',
  'UNLIMITED',
  'UNLIMITED_COMMERCIAL',
);
export type AccountPlan = Member<typeof AccountPlan>;

export const AuditEventType = enumeration(
  'USER_REGISTERED',
  'USER_LOGIN',
  'USER_LOGIN_FAILED',
  'USER_LOGOUT',
  'PASSWORD_CHANGED',
  'TERMS_ACCEPTED',
  'SAMPLE_UPLOADED',
  'SAMPLE_STATUS_CHANGED',
  'SAMPLE_DELETED',
  'SAMPLE_ACTION_EXECUTED',
  'ORGANIZATION_CREATED',
  'ORGANIZATION_UPDATED',
  'ORGANIZATION_STAFF_MEMBER_ADDED',
  'ORGANIZATION_STAFF_MEMBER_REMOVED',
  'ORGANIZATION_HEAD_EMAIL_CHANGED',
  'USER_ROLE_CHANGED',
  'DATA_EXPORTED',
  'API_KEY_CREATED',
  'API_KEY_DELETED',
  'API_KEY_DEACTIVATED',
  'PASSWORD_RESET_REQUESTED',
  'EMAIL_CONFIRMED',
  'EMAIL_CONFIRMATION_FAILED',
  'PROFILE_UPDATED',
  'FILE_UPLOADED',
  'FILE_DELETED',
  'VARIANTS_LIST_ENTRY_ADDED',
  'VARIANTS_LIST_ENTRY_UPDATED',
  'VARIANTS_LIST_ENTRY_REMOVED',
  'SAMPLE_SHARED',
  'SAMPLE_UNSHARED',
  'SAMPLE_CREATED',
  'SAMPLE_EDITED',
  'SAMPLE_TASK_EXECUTED',
  'SAMPLE_JOINED',
  'SAMPLE_LABELS_ADDED',
  'JOB_SUBMITTED',
  'JOB_CANCELLED',
  'JOB_SUBMISSION_FAILED',
  'JOB_STATUS_CHANGED',
  'GOOGLE_DRIVE_CONNECTED',
  'GOOGLE_DRIVE_DISCONNECTED',
  'DRIVE_IMPORT_QUEUED',
  'DRIVE_IMPORT_STARTED',
  'DRIVE_IMPORT_SUCCEEDED',
  'DRIVE_IMPORT_FAILED',
  'DRIVE_IMPORT_CANCELLED',
  'ADMIN_PASSWORD_CHANGED',
  'ADMIN_PASSWORD_RESET_LINK_GENERATED',
  'ADMIN_PASSWORD_RESET_LINK_USED',
  'ADMIN_IMPERSONATION_STARTED',
  'ADMIN_IMPERSONATION_ENDED',
);
export type AuditEventType = Member<typeof AuditEventType>;

export const ActionResult = enumeration('SUCCESS', 'FAILURE');
export type ActionResult = Member<typeof ActionResult>;
