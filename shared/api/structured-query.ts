import * as v from 'valibot';
import { count, listOf, LONGEST_LIST } from '#shared/api/fields';
import { LogicOperator, Operator } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import { allOf, type QueryNode } from '#shared/query-model';

const MAX_DEPTH = 100;

/** Others wait while a statement is planned, and each condition adds to it. */
const MOST_CONDITIONS = 200;

/** A gene panel has lists of numbers, of symbols and of former names. */
const MOST_VALUES = 75_000;

/** In a whole filter, of places and of texts that are looked for inside cells: each is a test of its own for every row. */
export const MOST_SLOW_VALUES = 1000;

/** More than this at once is an export. */
export const MAX_PAGE_ROWS = 100_000;

const scalar = v.nullable(v.union([v.string(), v.number(), v.boolean()]));

const condition = v.object({
  column: v.string(),
  operator: v.enum(Operator),
  value: v.optional(v.union([scalar, v.array(scalar)], 'A filter compares with a text, a number or a list of them.')),
});

/** Without members the `op` means nothing, and stored filters may lack it. */
const emptyGroup = v.pipe(
  v.custom<QueryNode>(isRecord),
  v.transform(() => allOf()),
);

/** Why the filter would take too long, if that is so. It looks before anything is parsed. */
function objectionTo(filter: unknown): string | undefined {
  let [conditions, values] = [0, 0];
  const nodes = [filter];
  for (const node of nodes) {
    const { en, value } = isRecord(node) ? node : {};
    const members = Array.isArray(en) ? en : [];
    conditions += members.length === 0 ? 1 : 0;
    const listed = Array.isArray(value) ? value.length : 0;
    values += listed;
    if (Math.max(conditions, members.length) > MOST_CONDITIONS) {
      return `A filter has at most ${MOST_CONDITIONS} conditions. To look for many values, use one condition with a list.`;
    }
    if (listed > LONGEST_LIST || values > MOST_VALUES) {
      return `A filter has at most ${LONGEST_LIST.toLocaleString('en')} values in a list, and ${MOST_VALUES.toLocaleString('en')} in all.`;
    }
    nodes.push(...members);
  }
  return undefined;
}

function queryNode(depth: number): v.GenericSchema<QueryNode> {
  return v.lazy((node) => {
    if (depth > MAX_DEPTH) return v.never('The filter is nested too deeply.');
    const { column, operator, en } = isRecord(node) ? node : {};
    if (column != null || operator != null) return condition;
    if (en == null || (Array.isArray(en) && en.length === 0)) return emptyGroup;
    return v.object({ op: v.enum(LogicOperator), en: v.array(queryNode(depth + 1)) });
  });
}

const sortKey = v.object({ name: v.string(), ascending: v.optional(v.boolean()), nullsLast: v.optional(v.boolean()) });

/** A filter that cannot be understood is refused: passing over it would show rows that the user excluded. */
export const structuredQuery = v.object({
  conditions: v.optional(
    v.lazy((filter) => {
      const objection = objectionTo(filter);
      return objection ? v.never(objection) : queryNode(0);
    }),
  ),
  orderByColumns: v.optional(listOf(sortKey, 100)),
  offset: v.optional(count),
  pageSize: v.optional(v.pipe(count, v.maxValue(MAX_PAGE_ROWS))),
  columns: v.optional(listOf(v.string(), LONGEST_LIST)),
  skipCount: v.optional(v.boolean()),
});
