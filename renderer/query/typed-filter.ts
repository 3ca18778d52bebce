// A filter text that was typed over a table, where people also call a column by its heading.
import { headingsOf } from '#shared/column-names';
import type { QueryNode, WhereQueryExtended } from '#shared/query-model';
import { ROLE_KEYS } from '#shared/table-database';
import { findColumnByKey } from './columns/row-roles';
import { keysOf, type TableColumn } from './columns/table-column';
import { FilterSyntaxError, parseFilterText } from './filter-text';
import { conditionsOf, isGroup } from './query-nodes';

/** With keys in place of headings: "GT Child" in a saved filter would name a person. */
export function parseTypedFilter(text: string, columns: readonly TableColumn[]): WhereQueryExtended | null {
  // The name of a role stays, for it fits other files too.
  const keyOf = (typed: string) =>
    ROLE_KEYS.has(typed.toLowerCase()) ? typed : (findColumnByKey(columns, typed)?.key ?? typed);
  const withKeys = (node: QueryNode): QueryNode =>
    isGroup(node) ? { ...node, en: node.en.map(withKeys) } : { ...node, column: keyOf(node.column) };

  const parsed = parse(text, columns);
  const conditions = conditionsOf(parsed);
  const sort = parsed?.sort?.map((entry) => ({ ...entry, name: keyOf(entry.name) }));
  return parsed && { ...(conditions && withKeys(conditions)), ...(sort && { sort }) };
}

function parse(text: string, columns: readonly TableColumn[]): WhereQueryExtended | null {
  try {
    return parseFilterText(text, keysOf(columns));
  } catch (mistake) {
    const heading = mistake instanceof FilterSyntaxError && headingAt(text, mistake.position, columns);
    throw heading ? new Error(`${mistake.message} Write "${heading}" in double quotes.`) : mistake;
  }
}

/** The longest heading that stands there without quotes, and can't be read so. */
function headingAt(text: string, position: number, columns: readonly TableColumn[]): string | undefined {
  const lower = text.toLowerCase();
  return columns
    .flatMap(({ name, configEntry }) => headingsOf({ ...configEntry, label: name }))
    .filter((name) => {
      const start = lower.lastIndexOf(name.toLowerCase(), position);
      // The mistake can lie behind it: in "GT Not", the beginning of an operator.
      return /\W/.test(name) && start >= 0 && start + name.length >= position && !/["'\w]/.test(text[start - 1] ?? '');
    })
    .sort((a, b) => b.length - a.length)[0];
}
