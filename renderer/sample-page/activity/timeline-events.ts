import type { SampleEventType } from '#shared/enumerations';
import type { SampleEvent } from '#shared/sample';
import { described, type DiscussionEvent } from './discussion-event';

const WRITTEN_BY_USERS: SampleEventType[] = ['comment', 'clinical_note', 'lab_result', 'task'];

/** A sample's events as the entries of a thread, oldest first. */
export function timelineEvents(events: readonly SampleEvent[], now = new Date()): DiscussionEvent[] {
  return events.map((event) => toTimelineEvent(event, now)).sort((a, b) => +a.timestamp - +b.timestamp);
}

function toTimelineEvent(event: SampleEvent, now: Date): DiscussionEvent {
  const { type, user, date } = event;
  const timestamp = date ? new Date(date) : now;
  const content = eventText(event);
  const author = { id: user?.publicId ?? '', name: user?.displayName || 'System', role: '' };
  const entry = { id: String(date ? +timestamp : Math.random()), author, timestamp, content };

  if (WRITTEN_BY_USERS.includes(type)) return { ...entry, type: 'comment', useMarkdown: true };
  // The thread shows such an entry's action, and never its content.
  if (type === 'protocol_update') return { ...entry, type, metadata: { action: content } };
  return { ...entry, type: 'system_event' };
}

/** The comment of a workspace's event, and of the sample's first, is only a detail: a name, a path, or nothing. */
export function eventText({ type, comment, workspaceEventType }: SampleEvent): string {
  if (workspaceEventType) return described(workspaceEventType, comment);
  if (type === 'sample_created' && comment) return described(type, comment);
  return comment ?? type.replaceAll('_', ' ');
}
