import type { LocalSample, SampleFile } from './samples.ts';

/** Its VCFs and BCFs. */
export function variantFilesOf({ files }: LocalSample): SampleFile[] {
  return files.filter(({ fileType }) => fileType === 'VCF');
}
