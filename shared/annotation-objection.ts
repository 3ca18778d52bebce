import type { LocalImportStatus } from './local-import.ts';

type Genome = Pick<LocalImportStatus, 'genomeBuild' | 'genomeBuildAssumed' | 'otherGenome'>;

/** Why a file's positions do not fit the annotation sources, which are all hg38, or may not. */
export function annotationObjection({ genomeBuild, genomeBuildAssumed, otherGenome }: Genome): string | undefined {
  if (genomeBuildAssumed && !otherGenome) {
    return 'This file does not say which genome it is on. Choose the genome in its tab first: the annotation sources are hg38, and would name the wrong places on another.';
  }
  const sign = otherGenome ? `is not hg38: in its header, ${otherGenome}` : genomeBuild === 'hg19' && 'is hg19';
  return sign ? `This file ${sign}. The annotation sources are hg38: they would name the wrong places.` : undefined;
}
