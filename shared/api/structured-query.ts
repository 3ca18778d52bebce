import * as v from 'valibot';
import { count } from '#shared/api/fields';
import { LogicOperator, Operator } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import { allOf, type QueryNode } from '#shared/query-model';

const MAX_DEPTH = 100;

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
  conditions: v.optional(queryNode(0)),
  orderByColumns: v.optional(v.array(sortKey)),
  offset: v.optional(count),
  pageSize: v.optional(v.pipe(count, v.maxValue(MAX_PAGE_ROWS))),
  columns: v.optional(v.array(v.string())),
  skipCount: v.optional(v.boolean()),
});
