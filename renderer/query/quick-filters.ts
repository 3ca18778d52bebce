import { isGroup, type QueryNode, sameContent } from '#shared/query-model';

/** What the edits need of a column's quick filter. */
export interface QuickFilter {
  query: QueryNode;
}

/** A copy in which every "${name}" in a column key stands for the column that the quick filter is applied to. */
export function resolveQueryPlaceholders(node: QueryNode, columnKey: string): QueryNode {
  if (isGroup(node)) return { op: node.op, en: node.en.map((member) => resolveQueryPlaceholders(member, columnKey)) };
  return { ...node, column: node.column.replaceAll('${name}', () => columnKey) };
}

/** The one node that stands for the ticked quick filters of a column. */
export function combineQuickFilters(ticked: readonly QuickFilter[], columnKey: string): QueryNode {
  const queries = ticked.map(({ query }) => resolveQueryPlaceholders(query, columnKey));
  return queries.length === 1 && queries[0] ? queries[0] : { op: 'OR', en: queries };
}

/** Whether `combineQuickFilters` gives this node for some of the offered ones. */
export function isMadeOfQuickFilters(node: QueryNode, offered: readonly QuickFilter[], columnKey: string): boolean {
  const isOffered = (other: QueryNode) =>
    offered.some(({ query }) => sameContent(resolveQueryPlaceholders(query, columnKey), other));
  return isOffered(node) || (isGroup(node) && node.op === 'OR' && node.en.length > 0 && node.en.every(isOffered));
}
