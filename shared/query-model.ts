// The one value with which every table is asked for rows. A query is never changed in place, lists included.
import type { LogicOperator, Operator } from '#shared/enumerations';

export type ConditionScalar = string | number | boolean | null;
export type ConditionValue = ConditionScalar | ConditionScalar[];

export interface Condition {
  column: string;
  operator: Operator;
  /** Ignored under EMPTY, NOT_EMPTY and NOOP. Under a list operator a single value is a list of one. */
  value?: ConditionValue;
}

/** A group without members matches every row, whatever its `op`. */
export interface ConditionGroup {
  op: LogicOperator;
  en: QueryNode[];
}

export type QueryNode = ConditionGroup | Condition;

export interface OrderByColumn {
  name: string;
  /** Absent means ascending. */
  ascending?: boolean;
  nullsLast?: boolean;
}

export interface StructuredQuery {
  conditions?: QueryNode;
  /** In order of priority. */
  orderByColumns?: OrderByColumn[];
  offset?: number;
  pageSize?: number;
  /** The keys that each row must carry; absent means all. */
  columns?: string[];
  skipCount?: boolean;
}

interface Sorted {
  sort?: OrderByColumn[];
}

/** What the condition editors exchange and presets store: conditions with their sort, or a sort alone. */
export type WhereQueryExtended = (ConditionGroup & Sorted) | (Condition & Sorted) | Sorted;

export function allOf(members: QueryNode[] = []): ConditionGroup {
  return { op: 'AND', en: members };
}
