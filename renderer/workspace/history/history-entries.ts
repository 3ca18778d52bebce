/*
 * Brings workspace events and sample events into one form of entry, which `filterEntries` can then
 * search. `toSampleEntry` passes workspace events on to `toWorkspaceEntry` and handles comments
 * and other events itself. Both take id, time and author from `signed`.
 */
import type { SampleEvent } from '#shared/sample';
import type { WorkspaceHistoryEvent } from '#shared/workspace';
import { isWorkspaceEventDetail } from '#shared/workspace-history';
import { described, type DiscussionEvent, isCommentKind } from '../../sample-page/activity/discussion-event';

export interface HistoryEntry extends DiscussionEvent {
  content: string;
  isDetail: boolean;
}

export function isWorkspaceEvent({ type }: SampleEvent): boolean {
  return type === 'workspace_coarse' || type === 'workspace_detail';
}

export function toWorkspaceEntry(
  event: Partial<WorkspaceHistoryEvent> & Pick<WorkspaceHistoryEvent, 'workspaceEventType'>,
): HistoryEntry {
  const { actor, workspaceEventType } = event;
  // Becomes a prefix, as in `[Trio] ` for a workspace named Trio; without name and id there is
  // none.
  const workspace = event.workspaceName || event.workspaceId;
  return {
    ...signed(actor ? actor.displayName || actor.userPublicId : 'System', event.date),
    type: 'system_event',
    isDetail: isWorkspaceEventDetail(workspaceEventType),
    content: (workspace ? `[${workspace}] ` : '') + described(workspaceEventType, event.description),
  };
}

export function toSampleEntry(event: SampleEvent): HistoryEntry {
  const { type, user, comment, workspaceEventType } = event;
  // A workspace event that lacks its `workspaceEventType` goes on below as an ordinary system
  // event.
  if (isWorkspaceEvent(event) && workspaceEventType) return toWorkspaceEntry({ ...event, workspaceEventType });
  // Only comments keep their own type and are rendered as Markdown.
  const isComment = isCommentKind(type);
  return {
    ...signed(user?.displayName || user?.publicId || 'System', event.date),
    type: isComment ? type : 'system_event',
    isDetail: false,
    useMarkdown: isComment,
    content: isComment ? (comment ?? '') : described(type, comment),
  };
}

export function filterEntries(entries: readonly HistoryEntry[], showDetail: boolean, searchTerm: string) {
  // An empty term matches every entry, as each text includes the empty string.
  const term = searchTerm.trim().toLowerCase();
  return entries.filter(
    ({ isDetail, author, content }) =>
      (showDetail || !isDetail) && [author.name, content].some((text) => text.toLowerCase().includes(term)),
  );
}

function signed(name: string, date: string | undefined) {
  // A missing date becomes the epoch, so an undated system event gets the id `0System`.
  const timestamp = new Date(date || 0);
  return { id: `${timestamp.getTime()}${name}`, timestamp, author: { id: name, name, role: '' } };
}
