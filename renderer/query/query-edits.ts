// Every edit gives a new query and passes on the members that it does not name.
// An edit that can shrink the result goes back to the first page.
import {
  allOf,
  type OrderByColumn,
  type QueryNode,
  type StructuredQuery,
  type WhereQueryExtended,
} from '#shared/query-model';
import { conditionsOf, isGroup, topMembers } from './query-nodes';
import { type QuickFilter, quickFiltersIn } from './quick-filters';

/** The members that mean the same as this node inside an AND group: an OR group stays whole. */
export function andMembers(node: QueryNode | undefined): QueryNode[] {
  return node && isGroup(node) && node.op === 'OR' && node.en.length > 0 ? [node] : topMembers(node);
}

export function replaceConditions(query: StructuredQuery, conditions: QueryNode): StructuredQuery {
  return { ...query, conditions, offset: 0 };
}

/** Narrows the filter. An AND group adds its members one by one. */
export function addCondition(query: StructuredQuery, condition: QueryNode | undefined): StructuredQuery {
  return replaceConditions(query, allOf([...andMembers(query.conditions), ...andMembers(condition)]));
}

/** The query itself when there is no such pill. */
export function removePill(query: StructuredQuery, index: number): StructuredQuery {
  const root = query.conditions;
  const members = topMembers(root);
  if (!root || !members[index]) return query;
  if (!isGroup(root)) return { ...query, conditions: allOf() };
  const conditions = { ...root, en: members.toSpliced(index, 1) };
  return root.op === 'OR' ? replaceConditions(query, conditions) : { ...query, conditions };
}

/**
 * Puts `nodes` in the place of the column's top-level conditions and of what its quick filters made.
 * Hand-made groups stay, also when they mention the column.
 */
export function replaceColumnFilter(
  query: StructuredQuery,
  columnKey: string,
  nodes: readonly QueryNode[],
  quickFilters: readonly QuickFilter[] = [],
): StructuredQuery {
  const isOwn = (node: QueryNode) =>
    (!isGroup(node) && node.column === columnKey) || quickFiltersIn(node, quickFilters, columnKey).length > 0;
  const members = andMembers(query.conditions);
  const kept = members.filter((node) => !isOwn(node));
  const added = nodes.filter((node) => isGroup(node) || node.operator !== 'NOOP');
  const isUntouched = kept.length === members.length && added.length === 0;
  return replaceConditions(query, isUntouched ? (query.conditions ?? allOf()) : allOf([...kept, ...added]));
}

/** Sorts by this column alone; sorting by it again turns the direction. */
export function sort(query: StructuredQuery, columnKey: string): StructuredQuery {
  const first = query.orderByColumns?.[0];
  const ascending = first?.name !== columnKey || first.ascending === false;
  return applySortColumn(query, { name: columnKey, ascending, nullsLast: true });
}

export function applySortColumn(query: StructuredQuery, entry: OrderByColumn): StructuredQuery {
  return { ...query, orderByColumns: [entry] };
}

/** Appends the column to the sort, or turns its direction in place. */
export function addToSort(query: StructuredQuery, columnKey: string): StructuredQuery {
  const entries = query.orderByColumns ?? [];
  const orderByColumns = entries.some(({ name }) => name === columnKey)
    ? entries.map((entry) => (entry.name === columnKey ? { ...entry, ascending: entry.ascending === false } : entry))
    : [...entries, { name: columnKey, ascending: true, nullsLast: true }];
  return { ...query, orderByColumns };
}

export function removeSortColumn(query: StructuredQuery, index: number): StructuredQuery {
  return { ...query, orderByColumns: query.orderByColumns?.toSpliced(index, 1) };
}

/** Typed text: its conditions narrow the filter, its sort (if any) replaces the sort. */
export function addParsedQuery(query: StructuredQuery, parsed: WhereQueryExtended): StructuredQuery {
  const conditions = conditionsOf(parsed);
  return withSortOf(parsed, conditions ? addCondition(query, conditions) : query);
}

/** SQL text: it replaces the conditions and the sort, each only if it has them. */
export function applyParsedQuery(query: StructuredQuery, parsed: WhereQueryExtended): StructuredQuery {
  const conditions = conditionsOf(parsed);
  return withSortOf(parsed, conditions ? replaceConditions(query, conditions) : query);
}

/** An edited query: what it lacks, the result lacks too. */
export function applyExtendedQuery(query: StructuredQuery, edited: WhereQueryExtended): StructuredQuery {
  const { conditions: _, orderByColumns: __, ...rest } = query;
  return applyParsedQuery(rest, edited);
}

/** A preset picked from a menu: it brings its conditions and the table keeps its sort. */
export function applyPresetConditions(query: StructuredQuery, stored: WhereQueryExtended | undefined): StructuredQuery {
  return replaceConditions(query, conditionsOf(stored) ?? allOf());
}

function withSortOf({ sort: entries }: WhereQueryExtended, query: StructuredQuery): StructuredQuery {
  return { ...query, ...(entries?.length ? { orderByColumns: entries } : {}), offset: 0 };
}
