import type { Condition } from '#shared/query-model';
import { takesNoValue } from '../operators';
import { conditionsIn, conditionsOf } from '../query-nodes';
import type { EditedQuery } from './tree-edits';

/** What the user has still to fill in. Sent as they are, such conditions fail or hide every row. */
export function missingPart(query: EditedQuery): string | undefined {
  for (const condition of conditionsIn(conditionsOf(query))) {
    const { column } = condition;
    if (!column.trim()) return 'A condition has no column yet.';
    if (lacksValue(condition)) {
      return `The condition on "${column}" has no value yet. "IS NULL" finds the rows without one.`;
    }
  }
  return undefined;
}

export function lacksValue({ operator, value = '' }: Condition): boolean {
  return !takesNoValue(operator) && (Array.isArray(value) ? value.length === 0 : value === '');
}
