/** One entry of an activity thread. */
export interface DiscussionEvent {
  id: string;
  /**
   * `string & {}` admits any other type, yet keeps the literals as suggestions in an editor. A
   * plain `string` would swallow them.
   */
  type: 'comment' | 'clinical_note' | 'protocol_update' | 'status_change' | 'lab_result' | (string & {});
  author: { id: string; name: string; role: string };
  timestamp: Date;
  content?: string;
  metadata?: Partial<
    Record<
      'action' | 'target' | 'oldStatus' | 'newStatus' | 'filename' | 'size' | 'findings' | 'severity' | 'details',
      string
    >
  >;
  /** Comments and clinical notes are markdown whatever this says. */
  useMarkdown?: boolean;
}

export function isCommentKind(type: string): type is 'comment' | 'clinical_note' {
  return type === 'comment' || type === 'clinical_note';
}

/**
 * The prefix counts in any case, "NOTE: x" as well as "note: x", and stays in the content. A
 * leading blank would hide it, so the text has to be trimmed before.
 */
export function newComment(content: string, now = new Date()): DiscussionEvent {
  return {
    id: `e_${now.getTime()}`,
    type: content.toLowerCase().startsWith('note:') ? 'clinical_note' : 'comment',
    author: { id: 'me', name: 'Me', role: '' },
    timestamp: now,
    content,
  };
}

/** "STATUS_CHANGE" reads "Status Change". */
export function described(type: string, description: string | undefined): string {
  const label = type
    .split('_')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ');
  // An empty description counts as none, which avoids a label that ends in a colon.
  return description ? `${label}: ${description}` : label;
}
