// A notebook copies a file's genome with each variant. Should that file turn out to be on another one, it follows.
import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomeBuild, LocalImportStatus } from '#shared/local-import';
import type { VariantSnapshot, WorkspaceVariant } from '#shared/workspace';

export interface KnownGenome {
  fileId: string;
  fileName: string;
  genomeBuild: GenomeBuild;
  /** Of the file's own columns. What a row has beside them was looked up on hg38. */
  ownRoles: ReadonlySet<ColumnSemantic | undefined>;
}

/** What is known of a file since it was opened. */
export interface FileGenomes {
  of(fileId: string): KnownGenome | undefined;
  detailsOf(fileId: string): FileDetails | undefined;
}

type FileDetails = Pick<LocalImportStatus, 'genomeBuild' | 'genomeBuildAssumed' | 'otherGenome'>;

type Located = Pick<WorkspaceVariant, 'variantRef' | 'variantSnapshot'>;

/** A page may not have learnt yet which genome the file is on, or that it counts as on another one now. */
export function onItsGenome<Variant extends Located>(variant: Variant, genomes: FileGenomes): Variant {
  const { sourceId } = variant.variantRef;
  const { variantSnapshot: snapshot } = variant;
  const { genomeBuild, genomeBuildAssumed, otherGenome } = genomes.detailsOf(sourceId) ?? {};
  const isNamed = !snapshot || snapshot.genome || snapshot.otherGenome;
  const origin = { genome: genomeBuild, genomeAssumed: genomeBuildAssumed || undefined, otherGenome };
  const named = isNamed ? variant : { ...variant, variantSnapshot: { ...snapshot, ...origin } };
  return correctedVariant(named, genomes.of(sourceId)) ?? named;
}

/** Undefined for a variant that needs no correction. */
export function correctedVariant<Variant extends Located>(
  variant: Variant,
  known: KnownGenome | undefined,
): Variant | undefined {
  const { variantRef, variantSnapshot: snapshot } = variant;
  if (!known || variantRef.sourceId !== known.fileId || !snapshot) return undefined;
  if (snapshot.genome === known.genomeBuild && !snapshot.genomeAssumed) return undefined;
  const corrected = { ...snapshot, genome: known.genomeBuild, genomeAssumed: undefined };
  return {
    ...variant,
    variantSnapshot: known.genomeBuild === 'hg38' ? restored(corrected) : withoutHg38(corrected, known),
  };
}

function withoutHg38(snapshot: VariantSnapshot, { ownRoles }: KnownGenome): VariantSnapshot {
  const { gene, genes, clinvarData, ...others } = snapshot;
  const isGeneOwn = ownRoles.has('GENE_SYMBOL');
  const isClinvarOwn = ownRoles.has('CLINICAL_SIGNIFICANCE');
  return {
    ...others,
    ...(isGeneOwn && { gene, genes }),
    ...(isClinvarOwn && { clinvarData }),
    hg38Facts: { ...(!isGeneOwn && { gene, genes }), ...(!isClinvarOwn && { clinvarData }) },
  };
}

function restored({ hg38Facts, ...snapshot }: VariantSnapshot): VariantSnapshot {
  return { ...snapshot, ...hg38Facts };
}
