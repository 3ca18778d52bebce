// Does the heavy reading of one file, so that the main thread stays free for requests. It never touches the engine.
import { parentPort } from 'node:worker_threads';
import { errorMessage } from '#shared/error-message';
import { FileFault, type SourceFile } from '../compression/source-file.ts';
import { indexRecords } from './index-records.ts';
import { PIECE_BYTES, type RecordFormat } from './record-format.ts';
import { convertTask } from './record-jobs.ts';
import { recordFormatOf } from './record-recipe.ts';
import type { WorkerAnswer, WorkerMessage, WorkerTask } from './record-worker.ts';

const room = Buffer.allocUnsafeSlow(2 * PIECE_BYTES);

function answer(message: WorkerAnswer): void {
  parentPort?.postMessage(message, message.kind === 'converted' ? [message.converted.batch.text.buffer] : []);
}

async function perform(task: WorkerTask, file: SourceFile, format: RecordFormat): Promise<WorkerAnswer> {
  if (task.kind === 'index') {
    await indexRecords(file, format, task.path, (share) => answer({ kind: 'progress', share }));
    return { kind: 'indexed' };
  }
  return { kind: 'converted', converted: await convertTask(task, file, format, room) };
}

let file: SourceFile;
let format: RecordFormat;
// One task after the other: the answers are matched to the tasks by their order.
let queue = Promise.resolve();
parentPort?.on('message', (message: WorkerMessage) => {
  if (message.kind === 'open') {
    file = message.file;
    format = recordFormatOf(message.recipe);
    return;
  }
  queue = queue
    .then(() => perform(message, file, format))
    .then(answer)
    .catch((error: unknown) =>
      answer({ kind: 'failed', message: errorMessage(error), fileFault: error instanceof FileFault }),
    );
});
