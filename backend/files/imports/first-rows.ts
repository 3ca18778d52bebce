import { MEGABYTE } from '../../http/http-error.ts';
import { addWarning } from '../../tables/row-writer.ts';
import { lacksEndBlock, MISSING_END } from '../compression/bgzf.ts';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import type { Preview } from './file-format.ts';
import { isComment } from './quoted-cells.ts';
import { convertRecords, lineFault, type RecordBorders, type RecordFormat } from './record-format.ts';
import { recordRanges, recordsFromStart } from './whole-records.ts';

const PREVIEW_RECORDS = 1000;
const FIRST_PAGE_RECORDS = 100;
/** Each row of a line repeats all its alleles: a thousand lines can make more than a reader may hold. */
const MOST_ROW_BYTES = 64 * MEGABYTE;

/** The size is estimated from this much of the content. More is read only for a first page of very long records. */
const SAMPLE_BYTES = 2 * 1024 * 1024;
const MAX_SAMPLE_BYTES = 16 * SAMPLE_BYTES;

export interface FirstRecords {
  records: Buffer;
  /** Without the comments. */
  bytes: number;
  /** What is known of the whole file, uncompressed. */
  recordBytes: number;
  estimatedBytes: number;
  warnings: string[];
}

/** Damage does not keep the rows before it from being shown: it becomes a warning. */
export async function firstRecords(file: SourceFile, format: RecordBorders): Promise<FirstRecords> {
  const taken: Buffer[] = [];
  const warnings = (await lacksEndBlock(file)) ? [MISSING_END] : [];
  const sample = { records: 0, bytes: 0, expansion: 1, wholeFile: true };
  let bytes = 0;
  try {
    for await (const { records, fileBytes, contentBytes } of recordsFromStart(file, format)) {
      sample.wholeFile = sample.bytes < (sample.records < FIRST_PAGE_RECORDS ? MAX_SAMPLE_BYTES : SAMPLE_BYTES);
      if (!sample.wholeFile) break;
      sample.expansion = contentBytes / fileBytes;
      for (const [start, end] of recordRanges(format, records)) {
        const comment = !format.binary && isComment(records, start);
        if (sample.records < PREVIEW_RECORDS) {
          taken.push(records.subarray(start, end));
          if (!comment) bytes += end - start;
        }
        if (comment) continue;
        sample.records++;
        sample.bytes += end - start;
      }
    }
  } catch (error) {
    if (!(error instanceof FileFault)) throw error;
    warnings.push(error.message);
    sample.wholeFile = false;
  }
  const estimatedBytes = Math.ceil(file.size * sample.expansion);
  const recordBytes = sample.wholeFile ? sample.bytes : estimatedBytes;
  return { records: Buffer.concat(taken), bytes, recordBytes, estimatedBytes, warnings };
}

export function previewOf(file: SourceFile, format: RecordFormat, first: FirstRecords): Preview {
  const { batch, lines, share, fault } = convertRecords(format, first.records, file, MOST_ROW_BYTES);
  const warnings = [...first.warnings, ...(fault ? [lineFault(format, lines, fault).message] : [])];
  for (const warning of warnings) addWarning(batch.warnings, warning);
  const estimatedRows = first.bytes > 0 ? Math.round((batch.rows * first.recordBytes) / (share * first.bytes)) : 0;
  return { batch, estimatedRows, estimatedBytes: first.estimatedBytes };
}
