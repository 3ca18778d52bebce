// Which file and which genome build a notebook's variants come from.
import type { LocalImportStatus } from '#shared/local-import';
import type { VariantSnapshot, Workspace, WorkspaceVariant } from '#shared/workspace';

const ASSEMBLIES = new Map([
  ['hg19', 'GRCh37'],
  ['hs1', 'T2T-CHM13'],
]);

export function assemblyName(genome: string | undefined): string {
  return ASSEMBLIES.get(genome ?? '') ?? 'GRCh38';
}

/** Which genome a file's coordinates belong to, as far as it is known. */
export interface GenomeOrigin {
  genome?: string;
  genomeAssumed?: boolean;
  otherGenome?: string;
}

/** As a variant's snapshot keeps it. */
export function originOfFile({ genomeBuild, genomeBuildAssumed, otherGenome }: Partial<LocalImportStatus> = {}): Pick<
  VariantSnapshot,
  keyof GenomeOrigin
> {
  return { genome: genomeBuild, genomeAssumed: genomeBuildAssumed || undefined, otherGenome };
}

export const ASSUMED_ASSEMBLY = 'GRCh38 (assumed)';

/** Nothing where the build is not known. */
export function assemblyOf(origin: GenomeOrigin | undefined): string | undefined {
  if (origin?.otherGenome) return 'neither GRCh38 nor GRCh37';
  return origin?.genomeAssumed ? ASSUMED_ASSEMBLY : origin?.genome && assemblyName(origin.genome);
}

/** Each known build once. */
export function assembliesOf(variants: readonly WorkspaceVariant[]): string[] {
  return [...new Set(variants.flatMap(({ variantSnapshot }) => assemblyOf(variantSnapshot) ?? []))].sort();
}

/**
 * What to call each variant's file, by the variant's id. Empty while all come from one file that is the notebook's own.
 * No two files get one name: two patients' files can both be "sample.vcf".
 */
export function fileLabels({ samplePublicId, variants = [] }: Workspace): Map<string, string> {
  const origins = variants.map(({ id, isRemoved, variantRef: { sourceId }, variantSnapshot }) => {
    const [{ sampleId, sampleName, sampleRole } = {}, ...relatives] = variantSnapshot?.observations ?? [];
    const otherSample = sampleId && sampleId !== samplePublicId ? `sample ${sampleId}` : undefined;
    const label = [variantSnapshot?.fileName, otherSample].filter(Boolean).join(' of ');
    // In a folder with a file for each person, the calls may all be named "SAMPLE".
    const mayBeAnothers = Boolean(otherSample ?? (sampleName && !sampleRole && relatives.length === 0));
    return { id, isRemoved, sourceId, mayBeAnothers, label };
  });
  const sourceCount = (some: typeof origins) => new Set(some.map(({ sourceId }) => sourceId)).size;
  const isMixed = sourceCount(origins.filter(({ isRemoved }) => !isRemoved)) > 1;
  const shown = origins.filter(({ label, mayBeAnothers }) => label && (isMixed || mayBeAnothers));
  return new Map(
    [...Map.groupBy(shown, ({ label }) => label)].flatMap(([label, namesakes]) => {
      const isAmbiguous = sourceCount(namesakes) > 1;
      return namesakes.map(
        ({ id, sourceId }) => [id, isAmbiguous ? `${label} #${sourceId.slice(0, 8)}` : label] as const,
      );
    }),
  );
}
