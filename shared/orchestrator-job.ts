/*
 * Describes a pipeline job as plain data and tells from its status alone whether it is still under
 * way. A status added to the enumeration counts as final until the list of active ones names it
 * too.
 */
import type { OrchestratorJobStatus } from '#shared/enumerations';

export const PIPELINE_TYPES = ['ANNOTATE', 'GERMLINE', 'TRIO'] as const;
export type PipelineType = (typeof PIPELINE_TYPES)[number];

/** The others are final. */
const ACTIVE_JOB_STATUSES: readonly OrchestratorJobStatus[] = [
  'QUEUED',
  'SUBMITTING',
  'RETRY_PENDING',
  'PENDING',
  'RUNNING',
];

export interface OrchestratorJob {
  publicId: string;
  status: OrchestratorJobStatus;
  /** The name of what runs the job. */
  pipeline: string;
  pipelineType: PipelineType;
  primarySamplePublicId?: string;
  retryCount: number;
  createdAt: string;
  updatedAt?: string;
  statusCheckedAt?: string;
  errorMessage?: string;
  /** By the output's name. */
  outputPaths?: Record<string, string>;
}

/**
 * An absent job gives false, so a caller cannot tell it from a finished one.
 */
export function isJobActive(job: Pick<OrchestratorJob, 'status'> | undefined): boolean {
  return job !== undefined && ACTIVE_JOB_STATUSES.includes(job.status);
}
