// What is done with the records of an open file where that may take long.
import type { ReaderJob } from '../../reader/reader-job.ts';
import { readPiece } from '../compression/read-content.ts';
import type { SourceFile } from '../compression/source-file.ts';
import { TOO_MUCH } from './file-jobs.ts';
import { convertRecords, toText, type Converted, type RecordFormat } from './record-format.ts';
import { recordFormatOf } from './record-recipe.ts';
import type { ConvertTask, WorkerSetup } from './record-worker.ts';
import { recordsFromStart } from './whole-records.ts';

/** Whatever their number. */
const MOST_SHOWN_CHARACTERS = 64 * 1024 * 1024;

export interface ShownLines {
  /**
   * Data lines as text, without comments and empty lines.
   */
  lines: string[];
  /**
   * True when a further data line was met that the limit on lines or characters kept out.
   */
  truncated: boolean;
}

export async function convertTask(
  task: ConvertTask,
  file: SourceFile,
  format: RecordFormat,
  room?: Buffer,
): Promise<Converted> {
  // Bytes sent between threads arrive as a plain `Uint8Array`. This makes a `Buffer` over the same
  // memory without copying; the offset counts because the array may be a view into a larger one.
  const records =
    task.kind === 'piece'
      ? await readPiece(file, task.start, task.end, room)
      : Buffer.from(task.records.buffer, task.records.byteOffset, task.records.length);
  return convertRecords(format, records, file);
}

export const convertApart: ReaderJob<WorkerSetup & { task: ConvertTask }, Converted> = {
  name: 'convert records',
  tooMuch: TOO_MUCH,
  run: ({ task, file, recipe }) => convertTask(task, file, recordFormatOf(recipe)),
};

/** The file's own data lines: those of the given records, or else from its start on. */
export const showLines: ReaderJob<WorkerSetup & { limit: number; records?: Uint8Array }, ShownLines> = {
  name: 'show lines',
  tooMuch: TOO_MUCH,
  async run({ file, recipe, limit, records: given }) {
    const format = recordFormatOf(recipe);
    const lines: string[] = [];
    let characters = 0;
    // Given records are handled as a single piece, so that one loop serves both cases.
    for await (const { records } of given ? [{ records: Buffer.from(given) }] : recordsFromStart(file, format)) {
      for (const line of toText(format, records).toString().split('\n')) {
        // Splitting leaves an empty string after the last line break. Neither that nor a comment
        // counts towards the limit.
        if (line === '' || line.startsWith('#')) continue;
        characters += line.length;
        // Checked before the line is added: with a limit of 2, a file of two data lines is not
        // truncated, and one of three returns two lines and is.
        if (lines.length === limit || characters > MOST_SHOWN_CHARACTERS) return { lines, truncated: true };
        lines.push(line);
      }
    }
    return { lines, truncated: false };
  },
};
