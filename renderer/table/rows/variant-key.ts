import type { VariantKey } from '#shared/workspace';
import { type RowValues, valueText } from '../../query/columns/cell-value';

/** The key of every row of a table without identifier columns. No such row can be added. */
export const EMPTY_VARIANT_KEY: VariantKey = '{}';

/** Keys are stored and compared as text, so their form may never change. */
export function variantKeyOf(row: RowValues, identifierColumnIds: readonly string[]): VariantKey {
  return canonicalJson(Object.fromEntries(identifierColumnIds.map((id) => [id, valueText(row[id])])));
}

/** Members in code-unit order of "name,value"; whole-number names come first, as in any object. */
export function canonicalJson(members: Readonly<Record<string, string>>): string {
  const pairs = Object.entries(members).sort((a, b) => (a.join() < b.join() ? -1 : 1));
  return JSON.stringify(Object.fromEntries(pairs));
}
