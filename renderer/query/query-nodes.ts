import {
  allOf,
  type Condition,
  type ConditionGroup,
  type ConditionScalar,
  type ConditionValue,
  type OrderByColumn,
  type QueryNode,
  type StructuredQuery,
  type WhereQueryExtended,
} from '#shared/query-model';

export function isGroup(node: QueryNode | WhereQueryExtended): node is ConditionGroup {
  return 'op' in node && 'en' in node;
}

export function isOrGroup(node: QueryNode | undefined): boolean {
  return node !== undefined && isGroup(node) && node.op === 'OR';
}

export function isCondition(node: QueryNode | WhereQueryExtended): node is Condition {
  return 'column' in node;
}

/** The conditions without the sort; none for a sort alone. */
export function conditionsOf(query: WhereQueryExtended | null | undefined): QueryNode | undefined {
  if (!query) return undefined;
  const { sort: _, ...rest } = query;
  return isGroup(rest) || isCondition(rest) ? rest : undefined;
}

export function toExtendedQuery({ conditions, orderByColumns }: StructuredQuery): WhereQueryExtended {
  return { ...(conditions ?? allOf()), ...(orderByColumns && { sort: orderByColumns }) };
}

/** What pills and chips show, one each. */
export function topMembers(root: QueryNode | undefined): QueryNode[] {
  if (!root) return [];
  if (isGroup(root)) return root.en;
  return isCondition(root) ? [root] : [];
}

/** At any depth. */
export function conditionsIn(node: QueryNode | undefined): Condition[] {
  if (!node) return [];
  return isGroup(node) ? node.en.flatMap(conditionsIn) : [node];
}

/** The items of a value that stands under a list operator. */
export function valueAsArray(value: ConditionValue | undefined): ConditionScalar[] {
  if (value == null || value === '') return [];
  return Array.isArray(value) ? value : [value];
}

/** Equality by content, for condition trees and sorts: paging makes new objects for the same conditions. */
export function sameContent<Part extends WhereQueryExtended | QueryNode | OrderByColumn[] | undefined>(
  a: Part,
  b: Part,
): boolean {
  return a === b || canonical(a) === canonical(b);
}

function canonical(value: unknown): string {
  return JSON.stringify(value, ['op', 'en', 'column', 'operator', 'value', 'sort', 'name', 'ascending', 'nullsLast']);
}
