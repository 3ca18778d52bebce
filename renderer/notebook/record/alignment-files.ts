/*
 * Picks the BAM and CRAM files out of a sample's evidence sources and fills in what their
 * references leave open.
 */
import type { EvidenceSource } from '#shared/analysis-context';
import { fileNameFromLocation } from '../layout/artifact-item';

export interface AlignmentFile {
  location: string;
  sourceId: string;
  fileType: 'BAM' | 'CRAM';
  displayName: string;
  samplePublicId: string;
  path?: string;
}

export function alignmentFiles(sources: readonly EvidenceSource[], sampleId: string): AlignmentFile[] {
  return sources.flatMap(({ sourceId = '', type, fileRef }) => {
    // An empty array makes `flatMap` drop the source: one of another type, or one without a
    // location.
    if ((type !== 'BAM' && type !== 'CRAM') || !fileRef?.location) return [];
    return {
      location: fileRef.location,
      sourceId,
      fileType: type,
      displayName: fileRef.displayName ?? fileNameFromLocation(fileRef.location),
      samplePublicId: fileRef.samplePublicId ?? sampleId,
      path: fileRef.path,
    };
  });
}
