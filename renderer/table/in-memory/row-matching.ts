// The operators over rows held in the page. These have no column types, so 5 is never "5".
import type { Operator } from '#shared/enumerations';
import { type ConditionValue, isCondition, isGroup, type QueryNode, valueAsArray } from '../../query/query-model';

export type LooseRow = Readonly<Record<string, unknown>>;

type Test = (cell: unknown, operand: ConditionValue | undefined) => boolean;

/** A node that is incomplete in any way constrains nothing. */
export function matchesRow(node: QueryNode | null | undefined, row: LooseRow): boolean {
  if (!node) return true;
  if (isGroup(node) && node.op && node.en?.length) {
    const matches = (member: QueryNode) => matchesRow(member, row);
    return node.op === 'AND' ? node.en.every(matches) : node.en.some(matches);
  }
  if (!isCondition(node) || !node.column || !node.operator) return true;
  return TESTS[node.operator]?.(row[node.column], node.value) ?? false;
}

const equals: Test = (cell, operand) => {
  if (!Array.isArray(cell)) return Array.isArray(operand) ? isIn(cell, operand) : cell === operand;
  const items = valueAsArray(operand);
  return cell.length === items.length && items.every((item, index) => item === cell[index]);
};
const isIn: Test = (cell, operand) => valueAsArray(operand).some((item) => item === cell);
const isEmpty: Test = (cell) => cell == null || cell === '';
const holdsPart: Test = (cell, operand) => typeof cell === 'string' && cell.includes(String(operand));
const holdsAnyPart: Test = (cell, operand) => valueAsArray(operand).some((item) => holdsPart(cell, item));
const contains: Test = (cell, operand) => (Array.isArray(cell) ? cell.includes(operand) : holdsPart(cell, operand));
const containsAny: Test = (cell, operand) => {
  if (!Array.isArray(cell)) return holdsAnyPart(cell, operand);
  return cell.some((item) => (typeof operand === 'string' ? operand.includes(String(item)) : isIn(item, operand)));
};

const isText = (cell: unknown) => typeof cell === 'string';
const isTextOrList = (cell: unknown) => isText(cell) || Array.isArray(cell);

const TESTS: Partial<Record<Operator, Test>> = {
  EQUAL: equals,
  NOT_EQUAL: (cell, operand) => !equals(cell, operand),
  LESS_THAN: (cell, operand) => difference(cell, operand) < 0,
  LESS_THAN_OR_EQUAL: (cell, operand) => difference(cell, operand) <= 0,
  GREATER_THAN: (cell, operand) => difference(cell, operand) > 0,
  GREATER_THAN_OR_EQUAL: (cell, operand) => difference(cell, operand) >= 0,
  LIKE: holdsPart,
  LIKE_ANY: holdsAnyPart,
  NOT_LIKE: (cell, operand) => isText(cell) && !holdsPart(cell, operand),
  NOT_LIKE_ANY: (cell, operand) => isText(cell) && !holdsAnyPart(cell, operand),
  EMPTY: isEmpty,
  NOT_EMPTY: (cell, operand) => !isEmpty(cell, operand),
  IN: isIn,
  NOT_IN: (cell, operand) => !isIn(cell, operand),
  CONTAINS: contains,
  NOT_CONTAINS: (cell, operand) => isTextOrList(cell) && !contains(cell, operand),
  CONTAINS_ANY: containsAny,
  NOT_CONTAINS_ANY: (cell, operand) => isTextOrList(cell) && !containsAny(cell, operand),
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
