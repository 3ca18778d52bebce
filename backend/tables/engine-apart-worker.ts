// The process behind `EngineApart`.
import { errorMessage } from '#shared/error-message';
import { lazily } from '#shared/lazily';
import { HttpError } from '../http/http-error.ts';
import type { ApartAnswer, ApartTask } from './engine-apart.ts';
import { TableEngine } from './table-engine.ts';

interface Running {
  ending: AbortController;
  /** Settles when the next portion is wanted. Absent before the first: refused then, nobody would hear it, and the process ends. */
  asked?: PromiseWithResolvers<void>;
}

const [, , scratchDir = ''] = process.argv;
const started = lazily(() => TableEngine.start(scratchDir));
const running = new Map<number, Running>();

function answer(message: ApartAnswer): void {
  process.send?.(message);
}

async function run({ id, statement }: ApartTask & { kind: 'run' }): Promise<void> {
  const task: Running = { ending: new AbortController() };
  running.set(id, task);
  try {
    const engine = await started();
    await engine.stream(
      statement,
      async (portions) => {
        for await (const rows of portions) {
          task.asked = Promise.withResolvers();
          answer({ kind: 'rows', id, rows });
          await task.asked.promise;
        }
      },
      task.ending.signal,
    );
    answer({ kind: 'end', id });
  } catch (error) {
    const status = error instanceof HttpError ? error.status : undefined;
    answer({ kind: 'failed', id, message: errorMessage(error), status });
  } finally {
    running.delete(id);
  }
}

process
  .on('message', (task: ApartTask) => {
    const known = running.get(task.id);
    if (task.kind === 'run') void run(task);
    else if (task.kind === 'next') known?.asked?.resolve();
    else {
      known?.ending.abort();
      known?.asked?.reject(new Error('Nobody asks any more.'));
    }
  })
  // An ordinary exit waits for the statements that run, for hours perhaps.
  .on('disconnect', () => process.kill(process.pid, 'SIGKILL'));
