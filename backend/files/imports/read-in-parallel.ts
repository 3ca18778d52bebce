/*
 * Turns a file into row batches by cutting it into tasks, converting several at once and yielding
 * the results in the order of the tasks. Small content goes through the job runner, larger content
 * to a few workers that are started as they are needed. The queue of pending conversions keeps the
 * file order and bounds how far reading runs ahead of the consumer.
 */
import { availableParallelism } from 'node:os';
import type { RowBatch } from '../../tables/row-writer.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { RunFileJob } from './file-jobs.ts';
import { lineFault, PIECE_BYTES, type Converted, type RecordBorders } from './record-format.ts';
import { convertApart } from './record-jobs.ts';
import { RecordWorker, type ConvertTask, type WorkerSetup } from './record-worker.ts';
import { recordsFromStart } from './whole-records.ts';

/**
 * Half the processors, rounded up, but at most four: 1 gives 1, 6 gives 3, 16 gives 4.
 */
const MAX_WORKERS = Math.min(4, Math.ceil(availableParallelism() / 2));

/** Every row of the file, in file order. `contentBytes` is the estimated uncompressed size. */
export async function* readInParallel(
  setup: WorkerSetup,
  format: RecordBorders,
  contentBytes: number,
  run: RunFileJob,
  signal: AbortSignal,
): AsyncGenerator<RowBatch> {
  const { file } = setup;
  const workers: RecordWorker[] = [];
  const pending: { converted: Promise<Converted>; progress: number }[] = [];
  let lines = 0;

  // Starting workers takes longer than reading a small file.
  const usesWorkers = contentBytes > PIECE_BYTES;

  async function convert(task: ConvertTask): Promise<Converted> {
    if (!usesWorkers) return run(convertApart, { ...setup, task });
    let worker = workers.toSorted((a, b) => a.tasksWaiting - b.tasksWaiting)[0];
    // Another worker starts when even the least busy one has a task waiting.
    if (!worker || (worker.tasksWaiting > 0 && workers.length < MAX_WORKERS)) {
      worker = new RecordWorker(setup, signal);
      workers.push(worker);
    }
    return worker.convert(task);
  }

  async function* finishAllBut(count: number): AsyncGenerator<RowBatch> {
    // Takes the oldest conversions and leaves `count` behind. With fewer pending than that, the
    // negative number makes `splice` take none.
    for (const { converted, progress } of pending.splice(0, pending.length - count)) {
      const result = await converted;
      lines += result.lines;
      if (result.fault) throw lineFault(format, lines, result.fault);
      yield { ...result.batch, progress, isHandedOver: usesWorkers };
    }
  }

  try {
    for await (const { task, fileBytes } of tasksOf(file, format, contentBytes)) {
      signal.throwIfAborted();
      const converted = convert(task);
      // Its failure is thrown when its turn comes.
      converted.catch(() => {});
      pending.push({ converted, progress: fileBytes / file.size });
      yield* finishAllBut(3 * MAX_WORKERS);
    }
    yield* finishAllBut(0);
  } finally {
    // Also reached when the consumer stops early or a piece fails.
    await Promise.all(workers.map((worker) => worker.stop()));
  }
}

async function* tasksOf(
  file: SourceFile,
  format: RecordBorders,
  contentBytes: number,
): AsyncGenerator<{ task: ConvertTask; fileBytes: number }> {
  // Neither ordinary gzip nor binary records can be entered in the middle.
  if (file.compression === 'gzip' || format.binary) {
    for await (const { records, fileBytes } of recordsFromStart(file, format, PIECE_BYTES)) {
      yield { task: { kind: 'records', records }, fileBytes };
    }
    return;
  }
  // File bytes that hold about one piece of content: 100 MiB that unpack to 400 MiB give steps of
  // 512 KiB.
  const step = Math.max(Math.ceil((PIECE_BYTES * file.size) / contentBytes), 16 * 1024);
  for (let start = 0; start < file.size; start += step) {
    const end = Math.min(start + step, file.size);
    yield { task: { kind: 'piece', start, end }, fileBytes: end };
  }
}
