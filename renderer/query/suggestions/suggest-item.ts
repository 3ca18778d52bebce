import type { ConditionGroup } from '#shared/query-model';

/** One entry of the list under the filter bar's field. */
export interface SuggestItem {
  label: string;
  secondary?: string;
  /** What the field takes when the entry is chosen. */
  insertText: string;
  /** Choosing it finishes the input. */
  isComplete: boolean;
  /** Ready conditions, added in place of any text. */
  queryPayload?: ConditionGroup;
}
