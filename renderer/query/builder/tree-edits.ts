// The builder's edits of a query. A path is the list of member indexes from the root to a node.
import { allOf, type OrderByColumn, type QueryNode, type WhereQueryExtended } from '#shared/query-model';
import { conditionsOf, isGroup } from '../query-nodes';

export type EditedQuery = WhereQueryExtended | null;
export type NodePath = readonly number[];

/**
 * Copies only the groups along the path: [1, 0] changes the first member of the root's second
 * member. The spread of the query keeps its sort.
 */
export function updateNode(query: EditedQuery, path: NodePath, change: (node: QueryNode) => QueryNode): EditedQuery {
  const root = conditionsOf(query);
  return root ? { ...query, ...changeAt(root, path, change) } : query;
}

function changeAt(node: QueryNode, [index, ...rest]: NodePath, change: (node: QueryNode) => QueryNode): QueryNode {
  if (index === undefined) return change(node);
  return withMembers(node, (members) =>
    members.map((member, place) => (place === index ? changeAt(member, rest, change) : member)),
  );
}

function withMembers(node: QueryNode, change: (members: QueryNode[]) => QueryNode[]): QueryNode {
  // A condition has no members and is returned as it is, so a path that leads through one changes
  // nothing.
  return isGroup(node) ? { ...node, en: change(node.en) } : node;
}

export function deleteNode(query: EditedQuery, path: NodePath): EditedQuery {
  const index = path.at(-1);
  // The empty path means the root, and with it the whole query goes, sort included.
  if (index === undefined) return null;
  return updateNode(query, path.slice(0, -1), (parent) =>
    withMembers(parent, (members) => members.toSpliced(index, 1)),
  );
}

/** A query without conditions gets its root group instead. */
export function addNode(query: EditedQuery, path: NodePath, kind: 'GROUP' | 'CONDITION', column = ''): EditedQuery {
  // The query is spread last, so an existing sort is kept beside the new empty group.
  if (!conditionsOf(query)) return { ...allOf(), ...query };
  const added: QueryNode = kind === 'GROUP' ? allOf() : { column, operator: 'EQUAL', value: '' };
  return updateNode(query, path, (group) => withMembers(group, (members) => [...members, added]));
}

export function addSort(query: EditedQuery, firstColumn: string | undefined): EditedQuery {
  const name = (query && firstColumn) ?? 'new_column';
  return { ...(query ?? allOf()), sort: [...(query?.sort ?? []), { name, ascending: true, nullsLast: true }] };
}

export function updateSort(query: EditedQuery, index: number, change: Partial<OrderByColumn>): EditedQuery {
  // An index without an entry leaves the query alone; with() would throw for one out of range.
  const entry = query?.sort?.[index];
  return entry ? { ...query, sort: query.sort?.with(index, { ...entry, ...change }) } : query;
}

export function deleteSort(query: EditedQuery, index: number): EditedQuery {
  if (!query?.sort) return query;
  const sort = query.sort.toSpliced(index, 1);
  // Removing the last entry drops the sort key instead of leaving an empty list. If no conditions
  // remain either, the query becomes null.
  return sort.length > 0 ? { ...query, sort } : (conditionsOf(query) ?? null);
}
