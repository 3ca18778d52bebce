/*
 * Checks the writers and the reader of query texts against tables of queries and expected results.
 * Small builders make the query trees. One table runs trees through toSQL, one runs texts through
 * fromSQL, and a third holds texts that fromSQL must refuse. A flat query then goes through both
 * in turn, and toJsonText is checked by parsing its output again.
 */
import { expect, it } from 'vitest';
import type { Operator } from '#shared/enumerations';
import type { ConditionValue, QueryNode, WhereQueryExtended } from '#shared/query-model';
import { fromSQL, toJsonText, toSQL } from './query-text';

/**
 * Without a value the key is still there, holding undefined. The reader leaves the key out, and
 * toEqual counts the two as equal, where toStrictEqual would not.
 */
const is = (column: string, operator: Operator, value?: ConditionValue): QueryNode => ({ column, operator, value });
const all = (...en: QueryNode[]): QueryNode => ({ op: 'AND', en });
const any = (...en: QueryNode[]): QueryNode => ({ op: 'OR', en });

/**
 * The spread puts sort beside op and en on the root, the one node whose sort toSQL reads.
 */
const nested = {
  ...all(
    is('status', 'EQUAL', 'ACTIVE'),
    any(is('age', 'GREATER_THAN_OR_EQUAL', 18), is('role', 'IN', ['ADMIN', 'MANAGER'])),
  ),
  sort: [{ name: 'age', ascending: false, nullsLast: true }],
};

// Lines are joined with a line break before the comparison, so indents count, and so does the
// space after WHERE. Blank conditions and empty groups vanish: a group left with one member is
// written without brackets or operator.
it.each<[WhereQueryExtended, string[]]>([
  [
    nested,
    [
      'WHERE ',
      "  status = 'ACTIVE'",
      '    AND (',
      '    age >= 18',
      "      OR role IN ('ADMIN', 'MANAGER')",
      '  )',
      '',
      'ORDER BY age DESC NULLS LAST',
    ],
  ],
  [all(is('a', 'EQUAL', 'x'), is('b', 'LESS_THAN', '-5')), ['WHERE ', "  a = 'x'", '    AND b < -5']],
  [all(any(is('a', 'EQUAL', "O'Hara"), is('', 'EQUAL', 1), any())), ['WHERE ', "  a = 'O''Hara'"]],
  [is('(a)', 'IN', ['+7', '18', '- 5']), ['WHERE ', "  (a) IN (7, '18', '- 5')"]],
  [all(is('d', 'LIKE_ANY', ['x%', 'y%'])), ['WHERE ', "  d LIKE ANY 'x%', 'y%'"]],
  [all(is('d', 'NOT_EMPTY', 'left over')), ['WHERE ', '  d IS NOT NULL']],
  [{ ...all(), sort: [{ name: '' }, { name: 'x', nullsLast: true }] }, ['ORDER BY  ASC NULLS FIRST, x ASC NULLS LAST']],
  [all(any()), ['']],
])('writes %j', (query, lines) => {
  expect(toSQL(query)).toBe(lines.join('\n'));
});

// Unquoted words stay text, while 0x10 is read as the number 16. A value after "is null" is
// dropped.
it.each<[string, WhereQueryExtended | null]>([
  [' \n', null],
  ['where', all()],
  ['status = ACTIVE And m <= 0x10', all(is('status', 'EQUAL', 'ACTIVE'), is('m', 'LESS_THAN_OR_EQUAL', 16))],
  [
    "a = 'O''Hara' AND b = 'x' y AND c =",
    all(is('a', 'EQUAL', "O'Hara"), is('b', 'EQUAL', "'x' y"), is('c', 'EQUAL', '')),
  ],
  ['x is null 5 AND y IS NOT NULL', all(is('x', 'EMPTY'), is('y', 'NOT_EMPTY'))],
  ['ORDER BY', { ...all(), sort: [{ name: '', ascending: true, nullsLast: false }] }],
  [
    'WHERE age >= 18 ORDER BY age desc, description Nulls Last',
    {
      ...all(is('age', 'GREATER_THAN_OR_EQUAL', 18)),
      sort: [
        { name: 'age', ascending: false, nullsLast: false },
        { name: 'description', ascending: false, nullsLast: true },
      ],
    },
  ],
])('reads %j', (text, query) => {
  expect(fromSQL(text)).toEqual(query);
});

// The expected text is a part of the message, as toThrow with a string looks for a substring.
// "age>=18" fails because the pattern wants white space after the column.
it.each([
  ['age>=18', 'condition "age>=18"'],
  ["a = 1 AND  name = 'black AND white'", `condition "white'"`],
  ['a = 1 OR b = 2', "'OR' groups are unsupported"],
  ["role IN ('ADMIN')", 'Nested parentheses'],
])('refuses %s', (text, message) => {
  expect(() => fromSQL(text)).toThrow(message);
});

it('reads its own text of a flat query', () => {
  const query = {
    ...all(is('a', 'EQUAL', "it's"), is('b', 'LESS_THAN', -2.5), is('c', 'EMPTY')),
    sort: [{ name: 'b', ascending: false, nullsLast: true }],
  };
  expect(fromSQL(toSQL(query))).toEqual(query);
});

it('writes texts with a sign as numbers in JSON, as far as JSON has them', () => {
  // The column '+1' comes back as the number 1, since the conversion applies to any string value
  // in the tree, not just to condition values; hence the cast.
  expect(JSON.parse(toJsonText(all(is('+1', 'IN', ['-5', '5', '-', '-Infinity', Infinity]))))).toEqual(
    all({ column: 1 as never, operator: 'IN', value: [-5, '5', '-', '-Infinity', 'Infinity'] }),
  );
});
