import type { LocalImportStatus } from './local-import.ts';

/** Why a file's positions do not fit the annotation sources, which are all hg38. */
export function annotationObjection({
  genomeBuild,
  otherGenome,
}: Pick<LocalImportStatus, 'genomeBuild' | 'otherGenome'>): string | undefined {
  const sign = otherGenome ? `is not hg38: in its header, ${otherGenome}` : genomeBuild === 'hg19' && 'is hg19';
  return sign ? `This file ${sign}. The annotation sources are hg38: they would name the wrong places.` : undefined;
}
