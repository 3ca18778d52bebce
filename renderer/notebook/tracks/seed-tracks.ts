import type { FileType } from '#shared/enumerations';
import type { IgvTrackRef } from './igv-track';

/** The track that a genome browser without any starts with: the sample's alignment. */
export function toSeedTracks(
  sampleId: string | undefined,
  bam: string | undefined,
  fileType?: FileType,
  displayName?: string,
  path?: string,
): IgvTrackRef[] {
  if (!sampleId || !bam) return [];
  return [
    {
      id: `${sampleId}:${bam}`,
      samplePublicId: sampleId,
      fileLocation: bam,
      fileType: fileType ?? (/\.cram$/i.test(bam) ? 'CRAM' : 'BAM'),
      path,
      displayName: displayName ?? (bam.split('/').at(-1) || bam),
      fileCategory: 'result',
    },
  ];
}
