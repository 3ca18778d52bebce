import type { ConditionGroup, QueryNode } from '#shared/query-model';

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
  /** How a typed variant was read; empty where nothing needs to be said. */
  readNote?: string;
}

/** What a typed variant became: a table that it leaves empty alone would say that the patient lacks the variant. */
export interface ReadVariant {
  readNote: string;
  conditions: readonly QueryNode[];
}
