/*
 * Picks a sample's variant files by recorded type, keeping their order.
 */
import type { LocalSample, SampleFile } from './local-sample.ts';

/** Its VCFs and BCFs. */
export function variantFilesOf({ files }: LocalSample): SampleFile[] {
  return files.filter(({ fileType }) => fileType === 'VCF');
}
