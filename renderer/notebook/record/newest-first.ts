import type { Workspace } from '#shared/workspace';

/** By the time of creation; workspaces of the same moment keep their order. */
export function newestFirst(workspaces: readonly Workspace[]): Workspace[] {
  return workspaces.toSorted((a, b) => createdTime(b) - createdTime(a));
}

function createdTime({ createdAt }: Workspace): number {
  return Date.parse(createdAt ?? '') || 0;
}
