// The process behind `backends.fixture.ts`: runs any number of built backends, until the worker that started it ends.
import { createRequire } from 'node:module';
import type { Backend } from '../backend/backend.ts';
import { BUILT_BACKEND } from './build.fixture.ts';

/**
 * A task either starts a backend or names in `stop` the id of the task that started one.
 */
export type Task = { id: number } & ({ args: string[]; environment: NodeJS.ProcessEnv } | { stop: number });
export interface Answer {
  id: number;
  port?: number;
  error?: string;
}

const { startWith }: typeof import('../backend/main.ts') = createRequire(import.meta.url)(BUILT_BACKEND);
const running = new Map<number, Backend>();

async function perform(task: Task): Promise<Partial<Answer>> {
  if ('stop' in task) {
    // An id that is not running is passed over and still answered.
    await running.get(task.stop)?.close();
    running.delete(task.stop);
    return {};
  }
  const backend = await startWith(task.args, task.environment);
  running.set(task.id, backend);
  return { port: backend.port };
}

// One backend's stray rejection would otherwise end the process and all the others with it.
process.on('unhandledRejection', (error) => console.error('Unhandled failure:', error));
process.on('disconnect', () => process.kill(process.pid, 'SIGKILL'));
process.on('message', (task: Task) => {
  // Tasks may overlap, so each answer carries its task's id for the sender to tell them apart.
  const answer = (result: Partial<Answer>) => process.send?.({ id: task.id, ...result });
  perform(task).then(answer, (error: unknown) => answer({ error: String(error) }));
});
