import type { FileType } from '#shared/enumerations';
import type { SemanticDescriptor } from '#shared/table-database';

const LOCAL_CONTENT_TYPES: Partial<Record<FileType, string>> = {
  VCF: 'vcf-preview',
  BED: 'bed-preview',
  BIGBED: 'bigbed-region',
};

/** What presets and default views are bound to for a local file, however it was opened. */
export function localSemanticDescriptor(fileType: FileType): SemanticDescriptor | undefined {
  const contentType = LOCAL_CONTENT_TYPES[fileType];
  return contentType ? { authority: 'mirevo', contentType, semanticVersion: '1' } : undefined;
}

/** False when either side has no table type. */
export function sameSemanticDescriptor(
  a: SemanticDescriptor | null | undefined,
  b: SemanticDescriptor | null | undefined,
): boolean {
  if (!a || !b) return false;
  return a.authority === b.authority && a.contentType === b.contentType && a.semanticVersion === b.semanticVersion;
}
