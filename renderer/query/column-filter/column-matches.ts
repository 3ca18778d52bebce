import type { Condition, QueryNode } from '#shared/query-model';
import { andMembers } from '../query-edits';
import { conditionsIn } from '../query-nodes';

export type QueryFilterStatus = 'inactive' | 'simple' | 'complex';

/** Every condition on the column, at any depth. */
export function findColumnMatches(node: QueryNode | undefined, columnKey: string): Condition[] {
  return conditionsIn(node).filter(({ column }) => column === columnKey);
}

/** "simple" is the one case that a column's own editor can show: a single condition that every row must meet. */
export function queryFilterStatus(root: QueryNode | undefined, columnKey: string): QueryFilterStatus {
  const [first, second] = findColumnMatches(root, columnKey);
  if (!first) return 'inactive';
  return !second && andMembers(root).includes(first) ? 'simple' : 'complex';
}
