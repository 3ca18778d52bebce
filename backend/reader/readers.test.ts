/*
 * Runs the example jobs in real reader processes and checks what their senders get: results,
 * errors, and a fair turn. The numbers given to `Readers` are the milliseconds a job may compute,
 * kept short so that endless jobs end soon. Several checks rest on the order in which jobs end,
 * not on exact times.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { HttpError } from '../http/http-error.ts';
import { exampleJobs } from './example-jobs.fixture.ts';
import { Readers } from './readers.ts';

const { double, refuse, fail, loop, fill, hold, sleep, vanish } = exampleJobs;

test('a job is done apart, and one that goes on for ever ends for its sender alone', async () => {
  const readers = new Readers(new URL('./example-jobs.fixture.ts', import.meta.url), 1000);
  const [anna, ben] = [{ id: 1 }, { id: 2 }];
  try {
    assert.deepEqual(await readers.run(double, new Map([['a', 2]]), anna), new Map([['a', 4]]));
    await assert.rejects(readers.run(refuse, 'No.', anna), new HttpError(409, 'No.', { why: 'because' }));
    await assert.rejects(readers.run(fail, undefined, anna), /^TypeError: A fault\.$/);

    const shortOfMemory = new HttpError(503, 'The service is short of memory. Try again.');
    // The process is killed from outside its guard, which counts as a want of memory and not as
    // the job's fault: 503 instead of 422.
    await assert.rejects(readers.run(vanish, undefined, anna), shortOfMemory);

    // What one job leaves in memory is not held against the next.
    const holders = [await readers.run(hold, undefined, anna), await readers.run(hold, undefined, anna)];
    // Each answers with its process id. Two ids show that the second job got a fresh reader, not
    // the one still holding 512 MiB.
    assert.equal(new Set(holders).size, 2);

    const endless = [loop, fill].map((job) =>
      assert.rejects(readers.run(job, undefined, anna), new HttpError(422, job.tooMuch)),
    );
    const next = readers.run(double, new Map([['b', 1]]), anna);
    // Anna's third job waits behind her two endless ones, while Ben, who has nothing running, is
    // served at once.
    const first = await Promise.race([next.then(() => 'next'), readers.run(double, new Map(), ben).then(() => 'ben')]);
    assert.equal(first, 'ben');
    // Waiting is not computing.
    await readers.run(sleep, 1300, ben);
    await Promise.all(endless);
    assert.deepEqual(await next, new Map([['b', 2]]));
  } finally {
    readers.stop();
  }
});

test('whoever has had a reader goes behind the others', async () => {
  const readers = new Readers(new URL('./example-jobs.fixture.ts', import.meta.url), 5000);
  const ended: number[] = [];
  // More than there can be readers, with two files each. The last account comes when they have sent them.
  const senders = Array.from({ length: 6 }, (_, id) => ({ id }));
  // Notes the senders in the order in which their jobs end.
  const send = (sender: { id: number }) => readers.run(sleep, 50, sender).then(() => ended.push(sender.id));
  try {
    await Promise.all([...senders.flatMap((sender) => [send(sender), send(sender)]), send({ id: 6 })]);
    // The first place where an account shows up for the second time. In 0 1 2 6 0 that is index 4,
    // and account 6 at index 3 came before it, although its job was sent last.
    const firstAgain = ended.findIndex((id, index) => ended.indexOf(id) < index);
    assert.ok(ended.indexOf(6) < firstAgain, ended.join(' '));
  } finally {
    readers.stop();
  }
});

test('a service that stops right after its job leaves the others a reader that works', async () => {
  const program = new URL('./example-jobs.fixture.ts', import.meta.url);
  // Two services with the same program, so that stopping one could touch what the other needs.
  const [ended, running] = [new Readers(program, 500), new Readers(program, 500)];
  await ended.run(double, new Map(), undefined);
  ended.stop();
  await running.run(double, new Map(), undefined);
});
