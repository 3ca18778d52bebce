/*
 * Lists the actions offered for several samples at once and turns a chosen one, with the typed
 * text, into the command to send.
 */
import type { SampleCommandName } from '#shared/sample-command';
import { tidyLabels } from '#shared/sample-labels';
import type { BulkCommand } from '../sample-command-executor-api-service';

export interface SampleBulkAction {
  label: string;
  value: SampleCommandName;
  /** Only of one that asks for a text. */
  inputLabel?: string;
  /**
   * "danger" gives the confirmation its warning icon and its red button.
   */
  intent: 'neutral' | 'danger';
}

export const BULK_ACTIONS: readonly SampleBulkAction[] = [
  { label: 'Recompute from beginning', value: 'SAMPLE_RECOMPUTE_FROM_BEGINNING', intent: 'neutral' },
  { label: 'Continue computations', value: 'SAMPLE_CONTINUE_COMPUTATIONS', intent: 'neutral' },
  { label: 'Add labels', value: 'SAMPLE_ADD_LABELS', inputLabel: 'Labels (comma-separated)', intent: 'neutral' },
  { label: 'Remove samples', value: 'SAMPLE_REMOVE', inputLabel: 'Reason for removal', intent: 'danger' },
  { label: 'Restore samples', value: 'SAMPLE_RESTORE', inputLabel: 'Reason for restore', intent: 'neutral' },
];

export function commandOf({ value: name }: SampleBulkAction, comment: string): BulkCommand {
  // Only here is the text read as a list: "CITO, urgent" is split at the comma and then tidied.
  // The other actions send no labels, and the text itself goes along as the comment in every case.
  const labels = name === 'SAMPLE_ADD_LABELS' ? tidyLabels(comment.split(',')) : [];
  return { name, organization: '', comment, labels };
}
