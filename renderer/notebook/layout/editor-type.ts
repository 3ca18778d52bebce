/*
 * Names the kinds of tab and decides which kind a file opens in. The names serve both as values
 * and as a union type, and the built-in kinds form a subset whose keys double as activity ids.
 * editorTypeFor tries rules from the most specific to the most general, then a lookup by file
 * type, then the plain table.
 */
import type { FileType } from '#shared/enumerations';
import type { SemanticDescriptor } from '#shared/table-database';

/** The kinds of tab. The texts are also the editor segment of a workspace's address. */
export const EditorType = {
  OVERVIEW: 'overview',
  REPORT: 'report',
  TABLE: 'table',
  VARIANT_TABLE: 'variant-table',
  VCF: 'vcf',
  BED: 'bed',
  IMAGE: 'image',
  HTML: 'html',
  HISTORY: 'history',
  CASE: 'case',
  QC: 'qc',
  FILES: 'files',
  BIGWIG: 'bigwig',
  SEX_COV: 'sex-cov',
  VARIANT: 'variant',
  CNV: 'cnv',
  GENE: 'gene',
  TEXT: 'text',
  IGV: 'igv',
  TRANSCRIPT_COVERAGE: 'transcript-coverage',
  UNSUPPORTED: 'unsupported',
} as const;
export type EditorType = (typeof EditorType)[keyof typeof EditorType];

/** The tabs that show the workspace itself and have no source. Each is also an activity of the rail. */
export const BUILT_IN_TITLES = {
  overview: 'Overview',
  report: 'Report',
  history: 'History',
  case: 'Case',
  qc: 'QC',
  files: 'Files',
} as const;
export type BuiltInEditorType = keyof typeof BUILT_IN_TITLES;

/**
 * Object.hasOwn ignores inherited members, so a text such as "toString" is not taken for a tab.
 */
export function isBuiltIn(text: string): text is BuiltInEditorType {
  return Object.hasOwn(BUILT_IN_TITLES, text);
}

export function isSidebarActivity(activityId: string): boolean {
  return activityId === 'analysis';
}

/**
 * A tab without a source has its kind as its id, so there can be one per kind; gene and PAH give
 * "gene:PAH".
 */
export function tabId(editorType: EditorType, sourceId?: string | null): string {
  return sourceId ? `${editorType}:${sourceId}` : editorType;
}

export function editorTypeFor(file: {
  fileType?: FileType;
  artifactRole?: string;
  semanticDescriptor?: SemanticDescriptor | null;
  fileLocation?: string;
}): EditorType {
  const { fileType, artifactRole } = file;
  const contentType = file.semanticDescriptor?.contentType;
  // Comes before the role check, since such a file may also carry SEX_COVERAGE_STATS. Lower-casing
  // lets "Coverage-Per-Transcript.JSON.gz" match.
  if (file.fileLocation?.toLowerCase().endsWith('coverage-per-transcript.json.gz')) return 'transcript-coverage';
  if (fileType === 'JSON' && artifactRole === 'SEX_COVERAGE_STATS') return 'sex-cov';
  if (fileType === 'VCF' || contentType === 'vcf-preview') return 'vcf';
  // Content types are tested before PARQUET, or a Parquet file holding a bigbed-region would open
  // as a variant table.
  if (contentType === 'bed-preview' || contentType === 'bigbed-region') return 'bed';
  if (fileType === 'PARQUET') return artifactRole === 'DATAFRAME_TABLE' ? 'table' : 'variant-table';
  return (fileType && EDITOR_BY_FILE_TYPE[fileType]) ?? 'table';
}

const EDITOR_BY_FILE_TYPE: Partial<Record<FileType, EditorType>> = {
  BED: 'bed',
  BIGBED: 'bed',
  BAM: 'igv',
  CRAM: 'igv',
  PNG: 'image',
  JPG: 'image',
  SVG: 'image',
  HTML: 'html',
  TXT: 'text',
  JSON: 'text',
  BIGWIG: 'bigwig',
};
