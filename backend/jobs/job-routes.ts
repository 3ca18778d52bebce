/*
 * Lets callers list, read, cancel and submit jobs, passing reads to the job records and anything
 * that starts or stops work to the runner. Two routes lead to an annotation, by job type and by
 * task name, and share the same bounded wait. Other pipelines are answered with 501.
 */
import { setTimeout } from 'node:timers/promises';
import { cancelJob, getJob, listJobs, runSampleTask, submitJob } from '#shared/api/jobs';
import { checkRight, type Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { LocalSample } from '../samples/local-sample.ts';
import type { Samples } from '../samples/samples.ts';
import type { JobRunner } from './job-runner.ts';
import type { Jobs } from './jobs.ts';

/** The page asks for the list only once after this answer: a job that ends within this time shows its end there. */
const QUICK_JOB_MS = 3000;

export function jobRoutes({
  samples,
  jobs,
  jobRunner,
}: {
  samples: Samples;
  jobs: Jobs;
  jobRunner: JobRunner;
}): Route[] {
  function annotate(caller: Caller, sample: LocalSample): Promise<void> {
    // A job of one second is answered after one second; one of a minute is answered after three
    // and goes on by itself. Refusals are thrown before the race begins. The timer is not
    // referenced, so it cannot keep the process alive once the job has won.
    return Promise.race([jobRunner.annotate(caller, sample), setTimeout(QUICK_JOB_MS, undefined, { ref: false })]);
  }

  return [
    route(listJobs, 'signed-in', ({ caller, query: { samplePublicId, status } }) => {
      // Without a sample the list spans accounts, so it takes an administrator.
      if (!samplePublicId) checkRight(caller, 'administrator');
      return { content: jobs.list(caller, samplePublicId ? samples.get(caller, samplePublicId) : undefined, status) };
    }),
    route(getJob, 'signed-in', ({ caller, params }) => jobs.get(caller, params.id)),
    route(cancelJob, 'signed-in', ({ caller, params }) => jobRunner.cancel(caller, params.id)),
    route(submitJob, 'signed-in', ({ caller, body: { job } }) => {
      // Looked up before the type is judged, so an unknown sample gives 404 whatever the pipeline.
      const sample = samples.get(caller, job.samplePublicId);
      if (job.type === 'ANNOTATE') return annotate(caller, sample);
      throw new HttpError(501, `The ${job.type.toLowerCase()} pipeline is not part of this installation.`);
    }),
    route(runSampleTask, 'signed-in', ({ caller, query: { sampleId, sampleTask } }) => {
      const sample = samples.get(caller, sampleId);
      if (sampleTask === 'REANNOTATE') return annotate(caller, sample);
      throw new HttpError(501, `The pipeline of the task ${sampleTask} is not part of this installation.`);
    }),
  ];
}
