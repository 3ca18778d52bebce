// The operators over rows held in the page. These have no column types, so 5 is never "5".
// The backend's tests hold this module against its SQL.
import type { Operator } from '#shared/enumerations';
import type { ConditionValue, QueryNode } from '#shared/query-model';

export type LooseRow = Readonly<Record<string, unknown>>;

type Test = (cell: unknown, operand: ConditionValue | undefined) => boolean;

/** A node that is incomplete in any way constrains nothing. */
export function matchesRow(node: QueryNode | null | undefined, row: LooseRow): boolean {
  if (!node) return true;
  if ('en' in node && node.op && node.en?.length) {
    const matches = (member: QueryNode) => matchesRow(member, row);
    return node.op === 'AND' ? node.en.every(matches) : node.en.some(matches);
  }
  if (!('column' in node) || !node.column || !node.operator) return true;
  return TESTS[node.operator]?.(row[node.column], node.value) ?? false;
}

const itemsOf = (operand: ConditionValue | undefined) => (Array.isArray(operand) ? operand : [operand]);

/** A list cell passes when any of its items does. */
const anyItem =
  (test: Test): Test =>
  (cell, operand) =>
    Array.isArray(cell) ? cell.some((item) => test(item, operand)) : test(cell, operand);

const isIn = anyItem((cell, operand) => itemsOf(operand).some((item) => item === cell));

const equals: Test = (cell, operand) => {
  const items = itemsOf(operand);
  if (!Array.isArray(cell) || items.length < 2 || items.includes(null)) return isIn(cell, operand);
  return cell.length === items.length && items.every((item, index) => item === cell[index]);
};

const isEmpty: Test = (cell) => cell == null || cell === '';

const holdsPart: Test = (cell, operand) =>
  typeof cell === 'string' && itemsOf(operand).some((item) => item != null && cell.includes(String(item)));

const like = anyItem(holdsPart);

const contains: Test = (cell, operand) => (Array.isArray(cell) ? isIn : holdsPart)(cell, operand);

const lacks: Test = (cell, operand) => (Array.isArray(cell) || typeof cell === 'string') && !contains(cell, operand);

const compares = (holds: (order: number) => boolean) => anyItem((cell, operand) => holds(difference(cell, operand)));

const TESTS: Partial<Record<Operator, Test>> = {
  EQUAL: equals,
  NOT_EQUAL: (cell, operand) => !equals(cell, operand),
  LESS_THAN: compares((order) => order < 0),
  LESS_THAN_OR_EQUAL: compares((order) => order <= 0),
  GREATER_THAN: compares((order) => order > 0),
  GREATER_THAN_OR_EQUAL: compares((order) => order >= 0),
  LIKE: like,
  LIKE_ANY: like,
  NOT_LIKE: (cell, operand) => !like(cell, operand),
  NOT_LIKE_ANY: (cell, operand) => !like(cell, operand),
  EMPTY: isEmpty,
  NOT_EMPTY: (cell, operand) => !isEmpty(cell, operand),
  IN: isIn,
  NOT_IN: (cell, operand) => !isIn(cell, operand),
  CONTAINS: contains,
  NOT_CONTAINS: lacks,
  CONTAINS_ANY: contains,
  NOT_CONTAINS_ANY: lacks,
  NOOP: () => true,
};

/**
 * Negative when `a` comes first: two texts by code unit, anything else as numbers, with null as 0.
 * NaN, which fails every comparison, for a missing value, a list, a record, or a text that is no number.
 */
export function difference(a: unknown, b: unknown): number {
  if (typeof a === 'string' && typeof b === 'string') return Number(a > b) - Number(a < b);
  const asNumber = (value: unknown) => (typeof value === 'object' && value !== null ? NaN : Number(value));
  return asNumber(a) - asNumber(b);
}
