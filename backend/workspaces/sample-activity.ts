import type { SampleEvent } from '#shared/sample';
import type { WorkspaceHistoryEvent } from '#shared/workspace';
import { isWorkspaceEventDetail } from '#shared/workspace-history';
import type { LocalSample } from '../samples/samples.ts';

/** What happened to a sample, oldest first: it was opened, and its notebooks were worked on. */
export function sampleActivity(
  { createdDate, path }: LocalSample,
  history: WorkspaceHistoryEvent[],
  coarseOnly: boolean,
): SampleEvent[] {
  const events = history.map((event): SampleEvent => ({
    ...event,
    type: isWorkspaceEventDetail(event.workspaceEventType) ? 'workspace_detail' : 'workspace_coarse',
    user: { publicId: event.actor?.userPublicId, displayName: event.actor?.displayName },
    comment: event.description,
  }));
  return [
    { type: 'sample_created', date: createdDate, comment: path },
    ...events.filter(({ type }) => type === 'workspace_coarse' || !coarseOnly),
  ];
}
