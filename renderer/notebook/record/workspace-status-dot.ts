/*
 * Picks a background class for a workspace status; a missing or unlisted one gives `bg-line`.
 */
import type { WorkspaceStatus } from '#shared/enumerations';

const DOTS: Record<WorkspaceStatus, string> = {
  DRAFT: 'bg-amber',
  REVIEW: 'bg-primary',
  FINAL: 'bg-success',
  ARCHIVED: 'bg-muted',
};

export function workspaceStatusDotClass(status?: WorkspaceStatus): string {
  return (status && DOTS[status]) ?? 'bg-line';
}
