/*
 * Narrows a workspace's status to the four that a report shows: ARCHIVED becomes ARCHIVE, a
 * missing status counts as DRAFT, and others pass unchanged.
 */
import type { WorkspaceStatus } from '#shared/enumerations';

export const VIEW_STATUSES = ['DRAFT', 'REVIEW', 'FINAL', 'ARCHIVE'] as const;
export type ViewStatus = (typeof VIEW_STATUSES)[number];

export const STATUS_COLORS: Record<ViewStatus, string> = {
  DRAFT: 'text-secondary',
  REVIEW: 'text-warning',
  FINAL: 'text-success',
  ARCHIVE: 'text-accent',
};

export function mapStatus(status: WorkspaceStatus | undefined): ViewStatus {
  return status === 'ARCHIVED' ? 'ARCHIVE' : (status ?? 'DRAFT');
}
