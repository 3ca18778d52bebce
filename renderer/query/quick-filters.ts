import type { QueryNode } from '#shared/query-model';
import { isGroup, sameContent } from './query-nodes';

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

/** Those of the offered ones for which `combineQuickFilters` gives this node. */
export function quickFiltersIn<Filter extends QuickFilter>(
  node: QueryNode,
  offered: readonly Filter[],
  columnKey: string,
): Filter[] {
  const offeredFor = (part: QueryNode) =>
    offered.filter(({ query }) => sameContent(resolveQueryPlaceholders(query, columnKey), part)).slice(0, 1);
  const whole = offeredFor(node);
  if (whole.length > 0 || !isGroup(node) || node.op !== 'OR') return whole;
  const found = node.en.flatMap(offeredFor);
  return found.length === node.en.length ? found : [];
}
