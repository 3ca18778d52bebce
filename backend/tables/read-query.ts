/*
 * Turns a request body of unknown shape into a `StructuredQuery`, or throws. `readQuery` passes
 * the body to a reader put together from small shape readers, and `readNode` calls itself for the
 * nested conditions.
 */
import { LogicOperator, Operator } from '#shared/enumerations';
import type { ConditionScalar, ConditionValue, OrderByColumn, QueryNode, StructuredQuery } from '#shared/query-model';
import { HttpError } from '../http/http-error.ts';
import { boolean, listOf, object, oneOf, optional, record, satisfying, text } from '../http/shape.ts';

const MAX_DEPTH = 100;

/** More than this at once is an export. */
export const MAX_PAGE_ROWS = 100_000;

const count = (limit: number) =>
  satisfying(
    (value): value is number => typeof value === 'number' && Number.isInteger(value) && value >= 0 && value <= limit,
    `a whole number from 0 to ${limit}`,
  );

/**
 * Undefined passes too, so a condition may come without a value; a list within a list does not.
 */
const isScalar = (value: unknown): value is ConditionScalar => value === null || typeof value !== 'object';
const operand = satisfying(
  (value): value is ConditionValue | undefined => (Array.isArray(value) ? value.every(isScalar) : isScalar(value)),
  'a text, a number or a list of them',
);

function readNode(value: unknown, depth: number): QueryNode {
  // The root has depth 0, so 101 levels pass, and a deeper node is refused before its members are
  // read.
  if (depth > MAX_DEPTH) throw new HttpError(400, 'The filter is nested too deeply.');
  const node = record(value ?? {}, 'conditions');
  // Either key is enough: half a condition goes to the checks below instead of being read as a
  // group without members.
  if (node['column'] != null || node['operator'] != null) {
    const operator = oneOf(Object.values(Operator))(node['operator'], 'operator');
    return { column: text(node['column'], 'column'), operator, value: operand(node['value'], 'value') };
  }
  const en = listOf((member) => readNode(member, depth + 1))(node['en'] ?? [], 'en');
  // Only a group with members must name its `op`; `{}` or null becomes an AND of nothing.
  return { op: en.length > 0 ? oneOf(Object.values(LogicOperator))(node['op'], 'op') : 'AND', en };
}

const query = object<StructuredQuery>({
  conditions: (value) => readNode(value, 0),
  orderByColumns: optional(
    listOf(object<OrderByColumn>({ name: text, ascending: optional(boolean), nullsLast: optional(boolean) })),
  ),
  offset: optional(count(Number.MAX_SAFE_INTEGER)),
  pageSize: optional(count(MAX_PAGE_ROWS)),
  columns: optional(listOf(text)),
  skipCount: optional(boolean),
});

/** A filter that cannot be understood is refused: passing over it would show rows that the user excluded. */
export function readQuery(body: unknown): StructuredQuery {
  return query(body ?? {});
}
