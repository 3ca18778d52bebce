/*
 * Merges typed chips into a query: both sides are split into their AND members, contradicted old
 * ones are dropped, and the new ones go last.
 */
import { allOf, type Condition, type QueryNode, type StructuredQuery } from '#shared/query-model';
import { andMembers, replaceConditions } from '../../query/query-edits';
import { isCondition, isGroup } from '../../query/query-nodes';

/** Adds chips, and drops the older ones on the same column that they would contradict. */
export function addChipTyped(query: StructuredQuery, typed: QueryNode | undefined): StructuredQuery {
  const added = andMembers(typed);
  const kept = removeMatchingElements(andMembers(query.conditions), added.filter(isCondition));
  return replaceConditions(query, allOf([...kept, ...added]));
}

function removeMatchingElements(chips: QueryNode[], added: Condition[]): QueryNode[] {
  // An equality replaces each plain condition on its column. Other operators replace only IN and
  // EMPTY, so f>0 can join f<1 as a range.
  const replaces = (next: Condition, old: Condition) =>
    next.column === old.column && (next.operator === 'EQUAL' || old.operator === 'IN' || old.operator === 'EMPTY');
  return chips.filter((chip) => isGroup(chip) || !added.some((next) => replaces(next, chip)));
}
