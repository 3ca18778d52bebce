/*
 * Turns the raw fields of a job into the texts and CSS classes that the job views show. The
 * functions keep no state and have a fallback for absent values, so rows can be built from
 * incomplete jobs.
 */
import type { OrchestratorJobStatus } from '#shared/enumerations';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import { jobStatusClass, jobStatusColor } from '../job-status';

/** Here the ways of waiting are told apart, which a sample's page does not need. */
const WAITING_COLORS: Partial<Record<OrchestratorJobStatus, string>> = {
  SUBMITTING: 'text-accent',
  RETRY_PENDING: 'text-hue-3',
};

/**
 * Built once and shared, since creating a formatter costs much more than using it. The undefined
 * locale means the runtime's own.
 */
const DATE_AND_TIME = new Intl.DateTimeFormat(undefined, { dateStyle: 'medium', timeStyle: 'medium' });

export function getStatusTextClass(status: OrchestratorJobStatus): string {
  return WAITING_COLORS[status] ?? jobStatusColor(status);
}

export function getStatusBadgeClasses(status: OrchestratorJobStatus): string {
  return jobStatusClass(status, getStatusTextClass(status));
}

export function shortId(publicId: string | undefined): string {
  // The ellipsis is put before short ids too: "ab12" gives "…ab12".
  return publicId ? `…${publicId.slice(-8)}` : '';
}

export function formatDate(instant: string | undefined): string {
  return instant ? DATE_AND_TIME.format(new Date(instant)) : '---';
}

export function getDuration({ createdAt, updatedAt }: Partial<OrchestratorJob>): string {
  return elapsed(createdAt, updatedAt);
}

/** Up to now while there is no end. */
export function elapsed(start: string | undefined, end: string | undefined): string {
  if (!start) return '---';
  const endTime = end ? Date.parse(end) : Date.now();
  // The absolute value keeps a start later than the end, as with clocks that differ, from giving
  // negative seconds.
  const seconds = Math.floor(Math.abs(endTime - Date.parse(start)) / 1000);
  // Minutes are not carried into hours: 125 seconds give "2m 5s" and 3700 give "61m 40s".
  return seconds < 60 ? `${seconds}s` : `${Math.floor(seconds / 60)}m ${seconds % 60}s`;
}

export function getTimestamps({ createdAt, updatedAt, statusCheckedAt }: OrchestratorJob): [string, string][] {
  const instants = { Created: createdAt, Updated: updatedAt, 'Status Checked': statusCheckedAt };
  return Object.entries(instants).flatMap(([label, instant]) => (instant ? [[label, formatDate(instant)]] : []));
}
