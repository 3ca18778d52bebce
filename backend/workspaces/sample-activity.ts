import type { SampleEvent } from '#shared/sample';
import type { WorkspaceHistoryEvent } from '#shared/workspace';
import { isWorkspaceEventDetail } from '#shared/workspace-history';
import type { LocalSample } from '../samples/local-sample.ts';

/** What happened to a sample, oldest first: it was opened, edited and discussed, and its notebooks were worked on. */
export function sampleActivity(
  { createdDate, path }: LocalSample,
  ownEvents: SampleEvent[],
  history: WorkspaceHistoryEvent[],
  coarseOnly: boolean,
): SampleEvent[] {
  const events = history.map((event): SampleEvent => ({
    ...event,
    type: isWorkspaceEventDetail(event.workspaceEventType) ? 'workspace_detail' : 'workspace_coarse',
    user: { publicId: event.actor?.userPublicId, displayName: event.actor?.displayName },
    comment: event.description,
  }));
  // A submission is an event of its own, with the person who sent it.
  const opened: SampleEvent[] = path ? [{ type: 'sample_created', date: createdDate, comment: path }] : [];
  return [...opened, ...ownEvents, ...events]
    .filter(({ type }) => type !== 'workspace_detail' || !coarseOnly)
    .sort((a, b) => Date.parse(a.date) - Date.parse(b.date));
}
