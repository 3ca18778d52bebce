import type { FileType } from '#shared/enumerations';
import type { FileCategory } from '../../frame/api/sample-records';

/** A stored file of a sample, to be shown as a track. */
export interface IgvTrackRef {
  id?: string;
  samplePublicId: string;
  fileLocation: string;
  fileType: FileType;
  displayName?: string;
  /** Where the file lies, or whose it is: for telling it from another of its name. */
  path?: string;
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

export function trackName({ displayName, fileLocation }: IgvTrackRef): string {
  return displayName ?? fileLocation.slice(fileLocation.lastIndexOf('/') + 1);
}

export function igvTrackConfig(track: IgvTrackRef, url: string, indexURL?: string): IgvTrackConfig {
  return { url, ...(indexURL && { indexURL }), format: igvFormatForFileType(track.fileType), name: trackName(track) };
}

const INDEX_BY_ENDING = Object.entries({ '.bam': '.bai', '.cram': '.crai', '.vcf.gz': '.tbi', '.bcf': '.csi' });
const INDEX_BY_TYPE: Partial<Record<FileType, string>> = { BAM: '.bai', CRAM: '.crai', VCF: '.tbi' };

/** What the service calls a file's index. The location of an opened file that has one ends in "/content". */
export function indexLocationOf({ fileLocation, fileType }: IgvTrackRef): string | undefined {
  const suffix = fileLocation.endsWith('/content')
    ? INDEX_BY_TYPE[fileType]
    : INDEX_BY_ENDING.find(([ending]) => fileLocation.toLowerCase().endsWith(ending))?.[1];
  return suffix && fileLocation + suffix;
}
