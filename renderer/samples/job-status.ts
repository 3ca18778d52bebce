/*
 * Gives a job's status its colour: a fixed one for three statuses, otherwise one that tells active
 * jobs from ended ones.
 */
import type { OrchestratorJobStatus } from '#shared/enumerations';
import { isJobActive } from '#shared/orchestrator-job';

const COLORS: Partial<Record<OrchestratorJobStatus, string>> = {
  SUCCEEDED: 'text-success',
  RUNNING: 'text-primary',
  FAILED: 'text-error',
};

export function jobStatusColor(status: OrchestratorJobStatus): string {
  return COLORS[status] ?? (isJobActive({ status }) ? 'text-warning' : 'text-secondary');
}

/** The classes of a job's status badge. */
export function jobStatusClass(status: OrchestratorJobStatus, color = jobStatusColor(status)): string {
  // The border takes the text's colour, so `color` sets both.
  return `tag border border-current/25 ${color}`;
}
