/*
 * Runs the query edits on small filter texts and compares whole queries, so conditions, sort,
 * offset and page size are checked together. `where` and `typed` turn text into trees, and
 * `onPage5` puts conditions into a query that is already scrolled on. An expectation built with
 * `onPage1` states that the edit went back to the start.
 */
import { describe, expect, it } from 'vitest';
import { allOf, type Condition, type QueryNode, type StructuredQuery } from '#shared/query-model';
import { parseFilterText } from './filter-text';
import * as edits from './query-edits';
import { where } from './query.fixture';
import { combineQuickFilters } from './quick-filters';

const g: Condition = { column: 'g', operator: 'EQUAL', value: 'D' };
const byPos = [{ name: 'pos' }];
/**
 * The offset must differ from 0, or a reset to the first page would not show.
 */
const onPage5 = (conditions?: QueryNode): StructuredQuery => ({
  conditions,
  orderByColumns: byPos,
  offset: 400,
  pageSize: 50,
});
const onPage1 = (conditions?: QueryNode) => ({ ...onPage5(conditions), offset: 0 });
const typed = (text: string) => parseFilterText(text) ?? {};

describe('adding', () => {
  // An empty OR group adds no member. In the last row both OR groups stay whole, because merging
  // their members into the AND group would ask for a=1 and b=2 at once.
  it.each<[QueryNode | undefined, string, string]>([
    [undefined, 'x=1', 'x=1'],
    [{ op: 'OR', en: [] }, 'x=1', 'x=1'],
    [g, 'x=1', 'g=D AND x=1'],
    [where('a=1 AND b=2'), 'x=1 AND y=2', 'a=1 AND b=2 AND x=1 AND y=2'],
    [where('a=1 OR b=2'), 'x=1 OR y=2', '(a=1 OR b=2) AND (x=1 OR y=2)'],
  ])('to %j keeps its meaning and goes back to the first page', (root, text, expected) => {
    const query = onPage5(root);
    // A deep copy, taken before the edit, also reveals a change made in place to nested
    // conditions.
    const before = structuredClone(query);
    expect(edits.addParsedQuery(query, typed(text))).toEqual(onPage1(where(expected)));
    expect(query).toEqual(before);
  });
});

describe('removing a pill', () => {
  it('keeps the group as it is, and the page only where the result cannot shrink', () => {
    // Index 1 is b=2. Without it an AND group lets through the same rows or more, so offset 400
    // still fits.
    expect(edits.removePill(onPage5(where('a=1 AND b=2 AND c=3')), 1)).toEqual(onPage5(where('a=1 AND c=3')));
    // An OR group loses the rows that only b=2 brought in, and the old offset could lie past the
    // end.
    expect(edits.removePill(onPage5(where('a=1 OR b=2 OR c=3')), 1)).toEqual(onPage1(where('a=1 OR c=3')));
    expect(edits.removePill(onPage5(g), 0)).toEqual(onPage5(allOf()));
  });
});

describe('a column filter', () => {
  // A new condition goes to the end, not to where the old one stood. With no nodes and nothing to
  // take out, the OR root is not wrapped in an AND group. NOOP clears the column and is not added
  // itself.
  it.each<[string, QueryNode[], string]>([
    ['g=A AND pos>5 AND (g=B OR g=C)', [g], 'pos>5 AND (g=B OR g=C) AND g=D'],
    ['g=A OR x=1', [g], '(g=A OR x=1) AND g=D'],
    ['g=A OR x=1', [], 'g=A OR x=1'],
    ['g=A AND x=1', [{ column: 'g', operator: 'NOOP' }], 'x=1'],
  ])('over %s with %j', (root, nodes, expected) => {
    expect(edits.replaceColumnFilter(onPage5(where(root)), 'g', nodes)).toEqual(onPage1(where(expected)));
  });

  it('takes back what its quick filters made, and no others', () => {
    const range = { query: where('"${name}" > 1 AND "${name}" < 5') };
    const missing = { query: { column: '${name}', operator: 'EMPTY' } } as const;
    const flagged = { query: { column: '${name}_flag', operator: 'NOT_EMPTY' } } as const;
    const offered = [range, missing, flagged];
    // AF = 9 matches no offered filter, and an OR group counts as made by quick filters only if
    // all its members match. The range on `other` is about another column.
    const handMade = where('(AF IS NULL OR AF = 9) AND (other > 1 AND other < 5)');
    let query: StructuredQuery = onPage1(handMade);
    // Each round edits the result of the one before, so a node left over from an earlier round
    // would fail the comparison. The last two rounds tick the same filters in opposite order.
    for (const ticked of [[range], [flagged], [range, missing], [missing, range]]) {
      const node = combineQuickFilters(ticked, 'AF');
      query = edits.replaceColumnFilter(query, 'AF', [node], offered);
      expect(query).toEqual(edits.addCondition(onPage1(handMade), allOf([node])));
    }
    expect(edits.replaceColumnFilter(query, 'AF', [], offered)).toEqual(onPage1(handMade));
  });
});

describe('the sort', () => {
  const entry = (name: string, ascending: boolean) => ({ name, ascending, nullsLast: true });

  it('turns on the same column and starts ascending on another', () => {
    const turned = edits.sort({ orderByColumns: [{ name: 'pos' }, { name: 'g' }] }, 'pos');
    expect(turned.orderByColumns).toEqual([entry('pos', false)]);
    expect(edits.sort(turned, 'pos').orderByColumns).toEqual([entry('pos', true)]);
    expect(edits.addToSort(edits.addToSort(turned, 'g'), 'pos').orderByColumns).toEqual([
      entry('pos', true),
      entry('g', true),
    ]);
  });

  it('is replaced, kept or dropped according to where the query comes from', () => {
    const query = onPage5(where('a=1 OR b=2'));
    const sorted = { orderByColumns: [{ name: 'q' }] };
    expect(edits.applyParsedQuery(query, typed('ORDER BY q'))).toEqual({ ...onPage1(query.conditions), ...sorted });
    expect(edits.applyParsedQuery(query, typed('x=1'))).toEqual(onPage1(where('x=1')));
    expect(edits.applyPresetConditions(query, typed('x=1 ORDER BY q'))).toEqual(onPage1(where('x=1')));
    // Strict equality also fails on an `orderByColumns` key that is present but undefined.
    expect(edits.applyExtendedQuery(query, { ...allOf(), sort: [] })).toStrictEqual({
      conditions: allOf(),
      offset: 0,
      pageSize: 50,
    });
  });
});
