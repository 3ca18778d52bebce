/*
 * Recognises a file by its first bytes and describes the records in it. VCF is tried first and BED
 * only if that finds nothing, both on the same start, which is read once.
 */
import type { ReaderJob } from '../../reader/reader-job.ts';
import { findBed } from '../bed/bed-file.ts';
import { readStart } from '../compression/read-content.ts';
import type { SourceFile } from '../compression/source-file.ts';
import { findVcf, START_BYTES } from '../vcf/vcf-file.ts';
import { FoundInFiles, TOO_MUCH } from './file-jobs.ts';
import type { FoundRecords } from './found-records.ts';

/** Undefined for a file that is neither a VCF, nor a BCF or a BED. */
export const findRecords: ReaderJob<SourceFile, FoundRecords | undefined> = {
  name: 'find records',
  tooMuch: TOO_MUCH,
  async run(file) {
    const start = await readStart(file, START_BYTES);
    return (await findVcf(file, start)) ?? findBed(file, start);
  },
};

/**
 * The size of a result is the length of its preview text, and 0 if nothing was found.
 */
export const foundRecords = new FoundInFiles(findRecords, (found) => found?.preview.batch.text.length ?? 0);
