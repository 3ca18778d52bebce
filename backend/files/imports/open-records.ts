import type { SourceFile } from '../compression/source-file.ts';
import { OpenedVcf } from '../vcf/opened-vcf.ts';
import type { OpenedFile } from './file-format.ts';
import type { RunFileJob } from './file-jobs.ts';
import { foundRecords } from './find-records.ts';
import { RecordFile } from './record-file.ts';

/** Opens a VCF, BCF or BED by what a reader finds in it. Undefined for any other file. */
export async function openRecords(file: SourceFile, run: RunFileJob): Promise<OpenedFile | undefined> {
  const found = await foundRecords.find(file, run);
  if (!found) return undefined;
  const rows = new RecordFile(file, found, run);
  const { recipe, format, sampleNames, config, details } = found;
  if (recipe.kind === 'vcf') return new OpenedVcf(file, found, recipe, rows);
  return { kind: recipe.kind, format, file, sampleNames, config, details, rows };
}
