/*
 * Defines the status tabs and the one filter behind both the visible rows and the tab counts. A
 * job has to pass the status and the search together.
 */
import type { OrchestratorJobStatus } from '#shared/enumerations';
import type { OrchestratorJob } from '#shared/orchestrator-job';

export type StatusFilter = OrchestratorJobStatus | 'ALL';

export const STATUS_TABS: readonly { label: string; value: StatusFilter }[] = [
  { label: 'All Jobs', value: 'ALL' },
  { label: 'Running', value: 'RUNNING' },
  { label: 'Pending', value: 'PENDING' },
  { label: 'Queued', value: 'QUEUED' },
  { label: 'Submitting', value: 'SUBMITTING' },
  { label: 'Retry', value: 'RETRY_PENDING' },
  { label: 'Succeeded', value: 'SUCCEEDED' },
  { label: 'Failed', value: 'FAILED' },
  { label: 'Cancelled', value: 'CANCELLED' },
];

export function filterJobs(jobs: readonly OrchestratorJob[], status: StatusFilter, search = ''): OrchestratorJob[] {
  const term = search.trim().toLowerCase();
  // An empty term is contained in every text, so a blank search lets all jobs pass. The default
  // for the sample id keeps toLowerCase() from failing on a job without one.
  const isFound = ({ publicId, pipeline, pipelineType, primarySamplePublicId = '' }: OrchestratorJob) =>
    [publicId, pipeline, pipelineType, primarySamplePublicId].some((text) => text.toLowerCase().includes(term));
  return jobs.filter((job) => (status === 'ALL' || job.status === status) && isFound(job));
}
