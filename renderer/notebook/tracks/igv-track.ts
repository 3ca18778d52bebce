import type { FileType } from '#shared/enumerations';
import type { FileCategory } from '../../frame/api/sample-records';

/** A stored file of a sample, to be shown as a track. */
export interface IgvTrackRef {
  id?: string;
  samplePublicId: string;
  fileLocation: string;
  fileType: FileType;
  displayName?: string;
  fileCategory?: FileCategory;
}

/** What a genome browser loads. */
export interface IgvTrackConfig {
  url: string;
  indexURL?: string;
  format: IgvFormat;
  name: string;
}

export type IgvFormat = 'bam' | 'cram' | 'vcf' | 'bed' | 'bigwig' | 'bigbed';

const FORMATS: Partial<Record<FileType, IgvFormat>> = {
  BAM: 'bam',
  VCF: 'vcf',
  BED: 'bed',
  BIGWIG: 'bigwig',
  BIGBED: 'bigbed',
};

export function igvFormatForFileType(fileType?: FileType): IgvFormat {
  return (fileType && FORMATS[fileType]) ?? 'cram';
}

export function igvTrackConfig(
  { fileType, displayName, fileLocation }: IgvTrackRef,
  url: string,
  indexURL?: string,
): IgvTrackConfig {
  const name = displayName ?? fileLocation.slice(fileLocation.lastIndexOf('/') + 1);
  return { url, ...(indexURL && { indexURL }), format: igvFormatForFileType(fileType), name };
}
