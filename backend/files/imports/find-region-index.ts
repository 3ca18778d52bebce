import type { ReaderJob } from '../../reader/reader-job.ts';
import { RegionIndex } from '../compression/region-index.ts';
import type { SourceFile } from '../compression/source-file.ts';
import { TOO_MUCH } from './file-jobs.ts';

/** The path of the index beside a file. Whoever sends a file may send anything as its index. */
export const findRegionIndex: ReaderJob<{ file: SourceFile; contigs?: string[] }, string | undefined> = {
  name: 'find region index',
  tooMuch: TOO_MUCH,
  run: async ({ file, contigs }) => (await RegionIndex.beside(file, contigs))?.path,
};
