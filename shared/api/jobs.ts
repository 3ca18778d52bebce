// A sample is named by its public id or by its number.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText } from '#shared/api/fields';
import { OrchestratorJobStatus, SampleTask } from '#shared/enumerations';
import { PIPELINE_TYPES, type OrchestratorJob } from '#shared/orchestrator-job';

export const JOBS_PATH = '/api-x/v1/orchestrator/jobs';

/** Newest first. Without a sample, everybody's jobs, which only an administrator may ask for. */
export const listJobs = endpoint('GET', JOBS_PATH, {
  query: v.object({ samplePublicId: v.optional(v.string()), status: v.optional(v.enum(OrchestratorJobStatus)) }),
  answer: answers<{ content: OrchestratorJob[] }>(),
});

export const getJob = endpoint('GET', `${JOBS_PATH}/:id`, { answer: answers<OrchestratorJob>() });

export const cancelJob = endpoint('DELETE', `${JOBS_PATH}/:id`, { answer: answers<void>() });

export const submitJob = endpoint('POST', JOBS_PATH, {
  body: v.object({ job: v.object({ type: v.picklist(PIPELINE_TYPES), samplePublicId: filledText }) }),
  answer: answers<void>(),
});

export const runSampleTask = endpoint('POST', '/api-x/v1/task/run', {
  query: v.object({ sampleId: filledText, sampleTask: v.enum(SampleTask) }),
  body: v.object({}),
  answer: answers<void>(),
});
