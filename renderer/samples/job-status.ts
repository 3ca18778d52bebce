import type { OrchestratorJobStatus } from '#shared/enumerations';
import { isJobActive } from '#shared/orchestrator-job';

const COLORS: Partial<Record<OrchestratorJobStatus, string>> = {
  SUCCEEDED: 'text-success',
  RUNNING: 'text-primary',
  FAILED: 'text-error',
};

/** The classes of a job's status badge. */
export function jobStatusClass(status: OrchestratorJobStatus): string {
  return `tag border border-current/25 ${COLORS[status] ?? (isJobActive({ status }) ? 'text-warning' : 'text-secondary')}`;
}
