/*
 * Chooses the icons and labels for tabs and files from three lookup tables. An editor type is
 * looked up first and falls back to the variant class, and what has no entry ends at the plain
 * file icon or the label `Files`. The tables are partial, so a new type compiles without an entry
 * and takes the fallback.
 */
import type { FileType, WorkspaceVariantType } from '#shared/enumerations';
import type { EditorType } from './editor-type';

const PLAIN_FILE = '📄';

const EDITOR_ICONS: Partial<Record<EditorType, string>> = {
  overview: '📋',
  report: '📝',
  bigwig: '📈',
  image: '🖼️',
  history: '📜',
  case: '🏥',
  qc: '📊',
  files: '📁',
  vcf: '🔬',
  'variant-table': '🔬',
  variant: '🔬',
  bed: '📍',
  text: PLAIN_FILE,
  igv: '🧬',
  gene: '🧬',
  'transcript-coverage': '📶',
  cnv: '📊',
};

const VARIANT_CLASSES: Partial<Record<WorkspaceVariantType, { icon: string; label: string }>> = {
  NUCLEAR_SNV: { icon: '🧬', label: 'SNV / InDel' },
  NUCLEAR_CNV: { icon: '📊', label: 'CNV' },
  MT_SNV: { icon: '🧬', label: 'MT SNV' },
  MT_SV: { icon: '📊', label: 'MT SV' },
  NUCLEAR_SV: { icon: '🔀', label: 'Structural Variants' },
  ROH: { icon: '📈', label: 'ROH' },
  UPD: { icon: '🔄', label: 'UPD' },
};

const FILE_ICONS: Partial<Record<FileType, string>> = {
  BAM: '🧬',
  CRAM: '🧬',
  VCF: '🔬',
  BED: '📍',
  BIGBED: '📍',
  PARQUET: '🗄️',
  TSV: '📊',
  CSV: '📊',
  XLSX: '📗',
  JSON: '📦',
  TXT: '📝',
  HTML: '🌐',
  PDF: '📕',
  PNG: '🖼️',
  JPG: '🖼️',
  SVG: '🎨',
  BIGWIG: '📈',
};

export function editorTypeIcon(editorType: EditorType, variantType?: WorkspaceVariantType): string {
  // For example, `unsupported` has no icon of its own, so with `NUCLEAR_SV` it gets 🔀, and without
  // a variant type 📄.
  return EDITOR_ICONS[editorType] ?? variantTypeIcon(variantType);
}

export function variantTypeIcon(variantType?: WorkspaceVariantType): string {
  return (variantType && VARIANT_CLASSES[variantType]?.icon) || PLAIN_FILE;
}

export function variantTypeLabel(variantType?: WorkspaceVariantType): string {
  // A missing type and one without an entry both give undefined here, and so the same label.
  return (variantType && VARIANT_CLASSES[variantType]?.label) || 'Files';
}

export function fileTypeIcon(fileType?: FileType): string {
  return (fileType && FILE_ICONS[fileType]) || PLAIN_FILE;
}
