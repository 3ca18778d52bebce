/*
 * Keeps the first answer open with a Subject, so that a second send and then a stop arrive while
 * the request is out: one call is made, one sample is counted, and the run ends.
 */
import { Subject } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { CommandRun } from './command-run';

it('a stopped run waits for the answer under way, counts it, and sends nothing more', async () => {
  const answer = new Subject<void>();
  const execute = vi.fn(() => answer);
  const run = new CommandRun(
    { execute },
    [1, 2, 3].map((id) => ({ id, name: `S${id}` })),
  );
  const command = { name: 'SAMPLE_REMOVE' as const, organization: '', comment: '', labels: [] };
  void run.send(command, 'go on');
  void run.send(command, 'go on');

  const stopped = run.stop();
  answer.next();
  answer.complete();
  await stopped;
  expect([execute.mock.calls.length, run.doneCount(), run.isRunning()]).toEqual([1, 1, false]);
});
