/*
 * Holds what the query editors need to know about operators: their spellings, which column types
 * offer them, and what kind of value they take. Each `sql` text of the catalogue is also a key of
 * `operatorFromText` and leads back to the same operator, so the two tables have to change
 * together. These spellings differ in places from those of the filter text, which writes `<>` and
 * `CONTAINS ANY` where the catalogue has `!=` and `CONTAINS_ANY`. The small operator groups are
 * the building blocks of the lists per column type and of the tests at the end.
 */
import type { BackendColumnType, Operator } from '#shared/enumerations';
import type { Condition, ConditionValue } from '#shared/query-model';

/** As the graphical builder shows them, in the order it offers them. */
export const operatorDisplayText: Readonly<Record<Operator, string>> = {
  EQUAL: '=',
  NOT_EQUAL: '!=',
  LESS_THAN: '<',
  LESS_THAN_OR_EQUAL: '<=',
  GREATER_THAN: '>',
  GREATER_THAN_OR_EQUAL: '>=',
  LIKE: 'LIKE',
  LIKE_ANY: 'LIKE ANY',
  NOT_LIKE: 'NOT LIKE',
  NOT_LIKE_ANY: 'NOT LIKE ANY',
  EMPTY: 'IS NULL',
  IN: 'IN',
  NOT_IN: 'NOT IN',
  CONTAINS: 'CONTAINS',
  NOT_CONTAINS: 'NOT CONTAINS',
  CONTAINS_ANY: 'CONTAINS ANY',
  NOT_CONTAINS_ANY: 'NOT CONTAINS ANY',
  NOT_EMPTY: 'IS NOT NULL',
  NOOP: 'NOOP',
};

/**
 * `sql` is the spelling, `label` the wording in plain English. `isUnary` marks an operator that
 * stands without a value, as `IS NULL` does.
 */
export interface OperatorInfo {
  sql: string;
  label: string;
  isUnary: boolean;
}

/** The filter bar's catalogue. */
export const operatorInfo: Readonly<Partial<Record<Operator, OperatorInfo>>> = {
  EQUAL: { sql: '=', label: 'equals', isUnary: false },
  NOT_EQUAL: { sql: '!=', label: 'not equals', isUnary: false },
  LESS_THAN: { sql: '<', label: 'less than', isUnary: false },
  LESS_THAN_OR_EQUAL: { sql: '<=', label: 'less or equal', isUnary: false },
  GREATER_THAN: { sql: '>', label: 'greater than', isUnary: false },
  GREATER_THAN_OR_EQUAL: { sql: '>=', label: 'greater or equal', isUnary: false },
  LIKE: { sql: 'LIKE', label: 'matches pattern', isUnary: false },
  NOT_LIKE: { sql: 'NOT LIKE', label: 'not matches pattern', isUnary: false },
  EMPTY: { sql: 'IS NULL', label: 'is empty', isUnary: true },
  IN: { sql: 'IN', label: 'in list', isUnary: false },
  NOT_IN: { sql: 'NOT IN', label: 'not in list', isUnary: false },
  CONTAINS: { sql: 'CONTAINS', label: 'contains', isUnary: false },
  NOT_CONTAINS: { sql: 'NOT CONTAINS', label: 'not contains', isUnary: false },
  CONTAINS_ANY: { sql: 'CONTAINS_ANY', label: 'contains any', isUnary: false },
  NOT_CONTAINS_ANY: { sql: 'NOT CONTAINS_ANY', label: 'not contains any', isUnary: false },
  NOT_EMPTY: { sql: 'IS NOT NULL', label: 'is not empty', isUnary: true },
};

export const EQUALITY_OPERATORS: readonly Operator[] = ['EQUAL', 'NOT_EQUAL'];
export const ORDER_OPERATORS: readonly Operator[] = [
  'GREATER_THAN',
  'GREATER_THAN_OR_EQUAL',
  'LESS_THAN',
  'LESS_THAN_OR_EQUAL',
];
export const NULL_TESTS: readonly Operator[] = ['EMPTY', 'NOT_EMPTY'];
const MEMBERSHIP: readonly Operator[] = ['IN', 'NOT_IN'];
/**
 * Numbers can be ordered but not searched for a part, so the pattern operators are left out here,
 * as the order operators are for texts.
 */
const FOR_NUMBERS = [...EQUALITY_OPERATORS, ...ORDER_OPERATORS, ...MEMBERSHIP, ...NULL_TESTS];
const FOR_TEXTS: readonly Operator[] = [
  ...EQUALITY_OPERATORS,
  'CONTAINS',
  'NOT_CONTAINS',
  'LIKE',
  'NOT_LIKE',
  ...MEMBERSHIP,
  ...NULL_TESTS,
];

/**
 * The order within a list is that of the groups spread into it. The `_ANY` operators and `NOOP`
 * are in none of these lists, although conditions can carry them. An ENUM has neither order nor
 * patterns, and a BOOLEAN has no membership either.
 */
export const operatorsByColumnType: Readonly<Record<BackendColumnType, readonly Operator[]>> = {
  INTEGER: FOR_NUMBERS,
  FLOAT: FOR_NUMBERS,
  FREQUENCY: FOR_NUMBERS,
  STRING: FOR_TEXTS,
  TEXT: FOR_TEXTS,
  ENUM: [...EQUALITY_OPERATORS, ...MEMBERSHIP, ...NULL_TESTS],
  BOOLEAN: [...EQUALITY_OPERATORS, ...NULL_TESTS],
};

/** Keyed by the typed text in capitals with single blanks. */
export const operatorFromText: Readonly<Record<string, Operator>> = {
  '=': 'EQUAL',
  '!=': 'NOT_EQUAL',
  '<>': 'NOT_EQUAL',
  '>': 'GREATER_THAN',
  '>=': 'GREATER_THAN_OR_EQUAL',
  '<': 'LESS_THAN',
  '<=': 'LESS_THAN_OR_EQUAL',
  LIKE: 'LIKE',
  'NOT LIKE': 'NOT_LIKE',
  IN: 'IN',
  'NOT IN': 'NOT_IN',
  CONTAINS: 'CONTAINS',
  'NOT CONTAINS': 'NOT_CONTAINS',
  CONTAINS_ANY: 'CONTAINS_ANY',
  'NOT CONTAINS_ANY': 'NOT_CONTAINS_ANY',
  'IS NULL': 'EMPTY',
  'IS NOT NULL': 'NOT_EMPTY',
};

export function takesList(operator: Operator): boolean {
  // The suffix covers `LIKE_ANY`, `CONTAINS_ANY` and their negations; a new list operator needs
  // that ending or a place in `MEMBERSHIP`.
  return MEMBERSHIP.includes(operator) || operator.endsWith('_ANY');
}

export function takesNoValue(operator: Operator): boolean {
  // `NOOP` is named here and not in `NULL_TESTS`, because that group is spread into the lists of
  // every column type.
  return NULL_TESTS.includes(operator) || operator === 'NOOP';
}

/** What "equals" and "differs from" mean with a value that a cell may lack: nothing equals a missing one. */
export function comparisonWith(column: string, operator: Operator, value: ConditionValue | undefined): Condition {
  // The loose comparison catches null and undefined alike, while 0, false and an empty string stay
  // ordinary values. So `EQUAL` with null becomes `EMPTY` without a value, but `EQUAL` with 0
  // stays as it is. Other operators keep even a missing value.
  if (value == null && operator === 'EQUAL') return { column, operator: 'EMPTY' };
  if (value == null && operator === 'NOT_EQUAL') return { column, operator: 'NOT_EMPTY' };
  return { column, operator, value };
}
