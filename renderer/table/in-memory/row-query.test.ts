/*
 * Holds the in-memory query to its expected results: which cells each operator matches, how
 * groups, sorting and paging behave, and which columns are described. The operator cases run
 * through queryRows itself, each against the same small set of cells, and compare the names of the
 * rows that come back.
 */
import { describe, expect, it } from 'vitest';
import type { Operator } from '#shared/enumerations';
import type { ConditionValue, QueryNode } from '#shared/query-model';
import { describeColumns, queryRows } from './row-query';

/**
 * One cell of each kind that the operators treat differently. The number 5 and the text "5" stand
 * side by side to show that neither equals the other.
 */
const cells = { five: 5, fiveText: '5', word: 'a%bc', blank: '', null: null, absent: undefined, list: ['a', 5] };
const rows = Object.entries(cells).map(([name, cell]) => ({ name, cell }));
/**
 * Joins the names in stored order, so an expected string must list them in the order of the cells
 * above.
 */
const matching = (conditions: QueryNode) =>
  queryRows(rows, { conditions })
    .data.map((row) => row['name'])
    .join(' ');

describe('queryRows', () => {
  // Some results follow from the conversion to numbers. For LESS_THAN 0.01, blank and null both
  // count as 0 and match, while absent becomes NaN and fails. For GREATER_THAN "10", the text "5"
  // matches because two texts are compared by code unit.
  it.each<[Operator, ConditionValue | undefined, string]>([
    ['EQUAL', 5, 'five list'],
    ['EQUAL', null, 'null'],
    ['EQUAL', ['a', 5], 'five list'],
    ['NOT_EQUAL', 5, 'fiveText word blank null absent'],
    ['LESS_THAN', 0.01, 'blank null'],
    ['LESS_THAN_OR_EQUAL', 5, 'five fiveText blank null list'],
    ['GREATER_THAN', '10', 'fiveText word list'],
    ['GREATER_THAN_OR_EQUAL', 5, 'five fiveText list'],
    ['LIKE', '%', 'word'],
    ['NOT_LIKE', 'bc', 'five fiveText blank null absent list'],
    ['LIKE_ANY', ['bc', 5], 'fiveText word'],
    ['NOT_LIKE_ANY', ['bc', 5], 'five blank null absent list'],
    ['EMPTY', 5, 'blank null absent'],
    ['NOT_EMPTY', undefined, 'five fiveText word list'],
    ['IN', [5, null], 'five null list'],
    ['IN', '5', 'fiveText'],
    ['NOT_IN', [5, ''], 'fiveText word null absent'],
    ['CONTAINS', 'a', 'word list'],
    ['NOT_CONTAINS', 'a', 'fiveText blank'],
    ['CONTAINS_ANY', ['bc', 5], 'fiveText word list'],
    ['NOT_CONTAINS_ANY', ['bc', '5'], 'blank list'],
    ['NOOP', 1, 'five fiveText word blank null absent list'],
  ])('%s %j matches: %s', (operator, value, names) => {
    expect(matching({ column: 'cell', operator, value })).toBe(names);
  });

  it('lets an empty group match every row, inside AND and OR alike', () => {
    // The empty OR group is true for every row: under AND the second condition alone decides,
    // under OR nothing is left to decide.
    const en: QueryNode[] = [
      { op: 'OR', en: [] },
      { column: 'cell', operator: 'EQUAL', value: 5 },
    ];
    expect(matching({ op: 'AND', en })).toBe('five list');
    expect(matching({ op: 'OR', en })).toBe(Object.keys(cells).join(' '));
  });

  it('counts before it pages, sorts by priority and leaves the stored order alone', () => {
    // Frozen, so that sorting the stored array in place would throw.
    const stored = Object.freeze([
      { a: null, b: 0 },
      { a: 9, b: 2 },
      { a: 10, b: 3 },
      { a: 9, b: 1 },
    ]);
    const orderByColumns = [{ name: 'a', ascending: false }, { name: 'b' }];
    // The two rows with a = 9 are separated by b, giving 1 before 2. The null row stays last even
    // though a is descending.
    expect(queryRows(stored, { orderByColumns }, 0).data.map((row) => row['b'])).toEqual([3, 1, 2, 0]);
    expect(queryRows(stored, { orderByColumns, offset: 1 }, 1)).toEqual({ count: 4, data: [{ a: 9, b: 1 }] });
  });
});

describe('describeColumns', () => {
  it('lists the keys of one type, in the order met', () => {
    // In "lists", the empty list has the type Array<undefined>, which differs from Array<number>,
    // so the key is dropped just as "mixed" is. "never" has no value to take a type from.
    const described = describeColumns([
      { late: null, mixed: 1, lists: [1], tags: ['x'], never: null },
      { late: true, mixed: 'a', lists: [] },
      { mixed: 2 },
    ]);
    expect(described).toEqual([
      { name: 'tags', type: 'Array<string>' },
      { name: 'late', type: 'boolean' },
    ]);
  });
});
