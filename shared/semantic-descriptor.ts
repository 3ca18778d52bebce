import type { SemanticDescriptor } from '#shared/table-database';

/** False when either side has no table type. */
export function sameSemanticDescriptor(
  a: SemanticDescriptor | null | undefined,
  b: SemanticDescriptor | null | undefined,
): boolean {
  if (!a || !b) return false;
  return a.authority === b.authority && a.contentType === b.contentType && a.semanticVersion === b.semanticVersion;
}

export function semanticDescriptorText({ authority, contentType, semanticVersion }: SemanticDescriptor): string {
  return `${authority}/${contentType}:${semanticVersion}`;
}
