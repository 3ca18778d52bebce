// A backend for each test, with directories, stores and an engine of its own. All those of a worker run in one process:
// starting Node and loading the code would cost each test more than most of them ask of a backend.
import { fork, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { backendBaseUrl } from '#shared/backend-access';
import { argumentsFor, requestsTo } from '../backend/files/imports/backend-process.fixture.ts';
import type { Answer, Task } from './backends-process.fixture.ts';
import { LOAD_BUNDLES } from './build.fixture.ts';

const PROGRAM = join(import.meta.dirname, 'backends-process.fixture.ts');
/** As the host does, we end a backend that is late to close: it may be in the middle of a job, or a test stopped it. */
const CLOSE_LIMIT_MS = 2000;

let shared: ChildProcess | undefined;
let tasks = 0;

function sharedProcess(): ChildProcess {
  if (shared) return shared;
  const started = fork(PROGRAM, {
    execArgv: ['--require', LOAD_BUNDLES],
    env: { ...process.env, UV_THREADPOOL_SIZE: '16' },
  });
  started.setMaxListeners(0).once('exit', () => {
    if (shared === started) shared = undefined;
  });
  // It must not keep a program alive that has nothing else to do.
  started.unref();
  started.channel?.unref();
  return (shared = started);
}

async function ask(child: ChildProcess, task: Task): Promise<Answer> {
  const answer = Promise.withResolvers<Answer>();
  const receive = (received: Answer) => received.id === task.id && answer.resolve(received);
  const fail = () => answer.reject(new Error('The process of the backends has ended.'));
  child.on('message', receive).once('exit', fail).channel?.ref();
  try {
    child.send(task);
    const { error, ...received } = await answer.promise;
    if (error) throw new Error(error);
    return received;
  } finally {
    child.off('message', receive).off('exit', fail).channel?.unref();
  }
}

export async function startBuiltBackend(root: string, environment: NodeJS.ProcessEnv = {}, args: string[] = []) {
  const child = sharedProcess();
  const id = ++tasks;
  const { port } = await ask(child, { id, args: [...argumentsFor(root), ...args], environment });

  const hasEnded = () => child.exitCode !== null || child.signalCode !== null;

  /** With all other backends of the worker, at once and without a chance to save anything. */
  async function kill(): Promise<void> {
    if (hasEnded()) return;
    child.kill('SIGKILL');
    await once(child, 'exit');
  }

  return {
    pid: child.pid,
    ...requestsTo(backendBaseUrl(port)),
    kill,
    async close(): Promise<void> {
      if (hasEnded()) return;
      const late = setTimeout(() => void kill(), CLOSE_LIMIT_MS);
      try {
        await ask(child, { id: ++tasks, stop: id });
      } catch (error) {
        if (!child.killed) throw error;
      } finally {
        clearTimeout(late);
      }
    },
  };
}
