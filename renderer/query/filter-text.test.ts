/*
 * Checks the filter language in both directions: text read into a query tree, and a tree written
 * as text. Reading has three outcomes, which the tests keep apart: a tree, null for text that is
 * merely unfinished, and a FilterSyntaxError that gives the position of a mistake. Writing is
 * compared with exact strings, and a run of generated trees then has to survive being written and
 * read back.
 */
import { describe, expect, it } from 'vitest';
import { Operator } from '#shared/enumerations';
import {
  allOf,
  type Condition,
  type ConditionValue,
  type QueryNode,
  type WhereQueryExtended,
} from '#shared/query-model';
import { FilterSyntaxError, parseFilterText, writeFilterText } from './filter-text';
import { takesList, takesNoValue } from './operators';

const is = (column: string, value: ConditionValue, operator: Operator = 'EQUAL'): Condition => ({
  column,
  operator,
  value,
});
const anyOf = (...en: QueryNode[]): QueryNode => ({ op: 'OR', en });
const [a, b, c] = [is('a', 1), is('b', 2), is('c', 3)];

describe('reading', () => {
  // Words are keywords by position: in "a CONTAINS ANY AND b = 2" ANY is the value, since no list
  // follows, and a column may be called order. Redundant parentheses vanish. toStrictEqual also
  // tells a missing sort direction from one set to undefined.
  it.each<[string, WhereQueryExtended]>([
    [' ((a=1)) ', allOf([a])],
    ['a = 1 and b = 2  AND  c = 3', allOf([a, b, c])],
    ['(a = 1 OR b = 2) and c = 3', allOf([anyOf(a, b), c])],
    ['(a = 1 or (b = 2))', anyOf(a, b)],
    [`a = (1, 'b',"c")`, allOf([is('a', [1, 'b', 'c'])])],
    ['a<>-0.5 AND 1kg<=007', allOf([is('a', -0.5, 'NOT_EQUAL'), is('1kg', 7, 'LESS_THAN_OR_EQUAL')])],
    ['a CONTAINS ANY AND b = 2', allOf([is('a', 'ANY', 'CONTAINS'), b])],
    ['a not like anything', allOf([is('a', 'anything', 'NOT_LIKE')])],
    ['order = true', allOf([is('order', 'true')])],
    ['a is not null', allOf([{ column: 'a', operator: 'NOT_EMPTY' }])],
    ['ORDER BY gene_desc', { sort: [{ name: 'gene_desc' }] }],
    ['(a = 1 ORDER BY x) ORDER BY y', { ...allOf([a]), sort: [{ name: 'y' }] }],
    [
      'a = 1 order by x asc nulls last , "y"DESC',
      {
        ...allOf([a]),
        sort: [
          { name: 'x', ascending: true, nullsLast: true },
          { name: 'y', ascending: false, nullsLast: false },
        ],
      },
    ],
  ])('%s', (text, tree) => expect(parseFilterText(text)).toStrictEqual(tree));

  it('takes no beginning of a proper text for a mistake', () => {
    const text = `("INFO/AF" <= -0.5 OR g NOT CONTAINS ANY ('O''B', 2.5, null)) AND x IS NOT NULL ORDER BY p DESC NULLS LAST, q`;
    // Tries each prefix, as if the text were being typed. A prefix may give a tree or null, but
    // must not throw.
    for (let end = 0; end <= text.length; end++) expect(() => parseFilterText(text.slice(0, end))).not.toThrow();
  });

  // Null means that more text could still complete the filter, which is why these are not errors.
  it.each(['', '  ', '((a = 1)', 'a = 5.', 'a =', 'a IN (1,', "a = 'x''", 'a = 1 AND', 'ORDER BY x ASC NULLS'])(
    'gives nothing for the unfinished "%s"',
    (text) => expect(parseFilterText(text)).toBeNull(),
  );

  // "^" stands before the first impossible character.
  it.each([
    'a ^!= 1',
    'a = 1 AND b = 2 OR^ c = 3',
    'a IN (^)',
    "a IN^('x')",
    'a IN (^x)',
    'a=^(1)',
    'a = ^.5',
    'a = ^+5',
    'a = 1^e5',
    'a IS ^ NULL',
    'a^\t= 1',
    'a NO^OP',
    'a = 1 AND (b = 2 OR^DER BY x)',
    '(a = 1 ORDER BY x) ^AND b = 2',
  ])('points at the mistake in %s', (marked) => {
    // The marker's index equals the offset of the bad character once the marker is removed, and
    // messages count from 1. "a ^!= 1" has index 2 and so expects character 3. The space after the
    // number keeps 3 from matching 30.
    const position = marked.indexOf('^');
    const read = () => parseFilterText(marked.replace('^', ''));
    expect(read).toThrow(FilterSyntaxError);
    expect(read).toThrow(` at character ${position + 1} `);
  });

  it('reads 400 parenthesised conditions within a second', () => {
    const tree = allOf([a, anyOf(...Array.from({ length: 400 }, (_, index) => is('gene', `G${index}`)))]);
    const text = writeFilterText(tree);
    // The fastest of three runs counts, so that one pause of the machine does not fail the test.
    const times = [1, 2, 3].map(() => {
      const start = performance.now();
      parseFilterText(text);
      return performance.now() - start;
    });
    expect(Math.min(...times)).toBeLessThan(1000);
    expect(parseFilterText(text)).toEqual(tree);
  });
});

describe('writing', () => {
  // An empty group is left out, and a tree of nothing else gives an empty text. With false as the
  // second argument the outermost level gets its parentheses too.
  it.each<[WhereQueryExtended | null, boolean, string]>([
    [null, true, ''],
    [allOf([anyOf()]), true, ''],
    [allOf([anyOf(), a]), false, '(("a" = 1))'],
    [allOf([a, anyOf(b, c)]), true, '("a" = 1 AND (("b" = 2) OR ("c" = 3)))'],
    [allOf([a, anyOf(b, c)]), false, '(("a" = 1) AND ((("b" = 2) OR ("c" = 3))))'],
    [{ sort: [{ name: 'pos' }] }, true, 'ORDER BY "pos" ASC'],
    [{ ...a, sort: [{ name: 'p', ascending: false, nullsLast: true }] }, true, '"a" = 1 ORDER BY "p" DESC NULLS LAST'],
    [is('x', ['A', 5], 'NOT_IN'), true, `"x" NOT IN ('A', 5)`],
    [is('x', ['A', 5], 'CONTAINS_ANY'), true, `"x" CONTAINS ANY ('A',5)`],
    [is('x', 5, 'IN'), true, '"x" IN (5)'],
    [is('x', 'A', 'LIKE_ANY'), true, `"x" LIKE ANY ('A')`],
    [is('x', null, 'NOOP'), true, '"x" NOOP'],
  ])('%j', (tree, topLevel, text) => expect(writeFilterText(tree, topLevel)).toBe(text));

  it('gives back any tree, whatever its keys and values hold', () => {
    // A fixed seed makes the same trees on every run, so a failure can be repeated.
    let seed = 7;
    // Steps the seed and returns a number from 0 to limit - 1. The first step gives 7 * 48271 =
    // 337897, so below(2) would return 1. The products stay under 2^53 and are therefore exact.
    const below = (limit: number) => (seed = (seed * 48271) % 2147483647) % limit;
    // Makes between least and least + 2 items.
    const some = <Item>(least: number, make: () => Item) => Array.from({ length: least + below(3) }, make);
    // Pieces that mean something to the syntax, such as quotes, brackets and a whole OR clause,
    // must come back as plain text when they stand in a column name or value.
    const pieces = ["'", '"', ' ', '%', 'é', '🧬', '\n', '.', ',', '(', ')', '\\', 'INFO/AF', `x' OR "pos" = '1`];
    const text = (least: number) => some(least, () => pieces[below(pieces.length)]).join('');
    // Half are texts, possibly empty. The rest are numbers with exponents from -300 to 39, which
    // cover very small and very large notations.
    const scalar = () => (below(2) ? text(0) : Number(`${below(2000) - 1000}.${below(99) + 1}e${below(340) - 300}`));
    // NOOP can be written but not read, as the mistake list above shows, so it cannot make the
    // round trip.
    const operators = Object.values(Operator).filter((operator) => operator !== 'NOOP');
    const condition = (): Condition => {
      const [column, operator = 'EQUAL'] = [text(1), operators[below(operators.length)]];
      if (takesNoValue(operator)) return { column, operator };
      // Null occurs just inside lists, for about one item in nine.
      return { column, operator, value: takesList(operator) ? some(1, () => (below(9) ? scalar() : null)) : scalar() };
    };
    // At least two members, because the reader drops the parentheses around a single one and the
    // group would not come back. Depth falls with each nesting, so the recursion ends.
    const group = (depth: number): QueryNode => ({
      op: below(2) ? 'AND' : 'OR',
      en: some(2, () => (depth > 0 && below(3) === 0 ? group(depth - 1) : condition())),
    });

    for (let round = 0; round < 500; round++) {
      // Both flags are set because the writer spells out ASC even where no direction is given; a
      // sort without one would come back changed.
      const sort = some(1, () => ({ name: text(1), ascending: below(2) === 0, nullsLast: below(2) === 0 }));
      const tree = { ...group(3), sort };
      // Even rounds write the tree as top level, odd ones with the outer parentheses.
      expect(parseFilterText(writeFilterText(tree, round % 2 === 0))).toEqual(tree);
    }
  });
});
