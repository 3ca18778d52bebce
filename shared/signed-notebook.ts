import type { WorkspaceStatus } from '#shared/enumerations';

/** A signed report must stay what was signed. */
export function isSigned(status: WorkspaceStatus | undefined): status is 'FINAL' | 'ARCHIVED' {
  return status === 'FINAL' || status === 'ARCHIVED';
}

/** Why a notebook takes no changes. */
export function closedNotice(status: WorkspaceStatus | undefined): string | undefined {
  return isSigned(status) ? `This notebook is ${status.toLowerCase()} and can no longer be changed.` : undefined;
}
