// A notebook copies a file's genome with each variant. Should that file turn out to be on another one, it follows.
import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomeBuild } from '#shared/local-import';
import type { VariantSnapshot, WorkspaceVariant } from '#shared/workspace';

export interface GenomeCorrection {
  fileId: string;
  fileName: string;
  genomeBuild: GenomeBuild;
  /** Of facts that were looked up on the wrong build. */
  lostRoles: ColumnSemantic[];
}

const FACTS_OF_ROLES: Partial<Record<ColumnSemantic, (keyof VariantSnapshot)[]>> = {
  GENE_SYMBOL: ['gene', 'genes'],
  CLINICAL_SIGNIFICANCE: ['clinvarData'],
};

/** Undefined for a variant that needs no correction. */
export function correctedVariant(
  variant: WorkspaceVariant,
  { fileId, genomeBuild, lostRoles }: GenomeCorrection,
): WorkspaceVariant | undefined {
  const { variantRef, variantSnapshot: snapshot } = variant;
  const isRight = snapshot?.genome === genomeBuild && !snapshot.genomeAssumed;
  if (variantRef.sourceId !== fileId || !snapshot || isRight) return undefined;
  const lost = new Set<string>(lostRoles.flatMap((role) => FACTS_OF_ROLES[role] ?? []));
  const kept = Object.fromEntries(Object.entries(snapshot).filter(([fact]) => !lost.has(fact)));
  return { ...variant, variantSnapshot: { ...kept, genome: genomeBuild, genomeAssumed: undefined } };
}
