// Does the heavy reading of one file, so that the main thread stays free for requests. It never touches the engine.
import { parentPort, workerData } from 'node:worker_threads';
import { errorMessage } from '#shared/error-message';
import { readPiece } from '../compression/read-content.ts';
import { FileFault } from '../compression/source-file.ts';
import { indexRecords } from './index-records.ts';
import { convertRecords, PIECE_BYTES } from './record-format.ts';
import { recordFormatOf } from './record-recipe.ts';
import type { WorkerAnswer, WorkerSetup, WorkerTask } from './record-worker.ts';

const { file, recipe }: WorkerSetup = workerData;
const format = recordFormatOf(recipe);
const room = Buffer.allocUnsafeSlow(2 * PIECE_BYTES);

function answer(message: WorkerAnswer): void {
  parentPort?.postMessage(message, message.kind === 'converted' ? [message.converted.batch.text.buffer] : []);
}

async function perform(task: WorkerTask): Promise<WorkerAnswer> {
  if (task.kind === 'index') {
    await indexRecords(file, format, task.path, (share) => answer({ kind: 'progress', share }));
    return { kind: 'indexed' };
  }
  const records =
    task.kind === 'piece'
      ? await readPiece(file, task.start, task.end, room)
      : Buffer.from(task.records.buffer, task.records.byteOffset, task.records.length);
  return { kind: 'converted', converted: convertRecords(format, records, file) };
}

// One task after the other: the answers are matched to the tasks by their order.
let queue = Promise.resolve();
parentPort?.on('message', (task: WorkerTask) => {
  queue = queue
    .then(() => perform(task))
    .then(answer)
    .catch((error: unknown) =>
      answer({ kind: 'failed', message: errorMessage(error), fileFault: error instanceof FileFault }),
    );
});
