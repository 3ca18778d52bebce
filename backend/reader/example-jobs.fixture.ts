/*
 * Jobs that end in the different ways a reader has to cope with, from a plain result to a killed
 * process. The file is both the module from which a test takes the jobs and the program that its
 * readers run.
 */
import { setTimeout } from 'node:timers/promises';
import { HttpError } from '../http/http-error.ts';
import type { ReaderJob } from './reader-job.ts';
import { serveJobs } from './serve-jobs.ts';

function job<Input, Result>(name: string, run: ReaderJob<Input, Result>['run']): ReaderJob<Input, Result> {
  return { name, tooMuch: `"${name}" was too much.`, run };
}

/**
 * Outside the job, so that the memory stays taken after the job has ended.
 */
const held: Buffer[] = [];

export const exampleJobs = {
  double: job('double', async (counts: Map<string, number>) => new Map([...counts].map(([key, n]) => [key, 2 * n]))),
  refuse: job('refuse', async (message: string) => {
    throw new HttpError(409, message, { why: 'because' });
  }),
  fail: job('fail', async () => {
    throw new TypeError('A fault.');
  }),
  loop: job('loop', async () => {
    for (;;);
  }),
  fill: job('fill', async () => {
    // Pieces of 64 MiB, without end. Filling them with ones makes the process really take the
    // memory.
    for (const kept: Buffer[] = []; ;) kept.push(Buffer.alloc(2 ** 26, 1));
  }),
  hold: job('hold', async () => {
    held.push(Buffer.alloc(2 ** 29, 1));
    return process.pid;
  }),
  vanish: job('vanish', async () => {
    process.kill(process.pid, 'SIGKILL');
    // Never settles, so no answer can get out before the process is gone.
    return new Promise(() => {});
  }),
  sleep: job('sleep', (ms: number) => setTimeout(ms)),
};

// Serves only as the main program of a process with a channel to its parent, not when a test
// imports the jobs.
if (process.send && import.meta.main) serveJobs(Object.values(exampleJobs));
