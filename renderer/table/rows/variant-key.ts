import { plainKey } from '#shared/plain-key';
import type { ColumnConfig } from '#shared/table-database';
import type { VariantKey, WorkspaceVariant } from '#shared/workspace';
import { type RowValues, valueText } from '../../query/columns/cell-value';

/** The key of every row of a table without identifier columns. No such row can be added. */
export const EMPTY_VARIANT_KEY: VariantKey = '{}';

type Members = Readonly<Record<string, string>>;

export type RowIdentity = Pick<ColumnConfig, 'identifierColumnIds' | 'extentColumnIds'>;

/** The columns that a key is made of. */
export function keyColumnIds({ identifierColumnIds, extentColumnIds = {} }: RowIdentity): string[] {
  return [...identifierColumnIds, ...[extentColumnIds.end, extentColumnIds.length].flatMap((id) => id ?? [])];
}

/** Keys are stored and compared as text, so their form may never change. */
export function variantKeyOf(row: RowValues, identity: RowIdentity): VariantKey {
  return markingKeysOf(row, identity)[0];
}

/** The row's key, then the shorter ones under which it may have been stored. */
export function markingKeysOf(row: RowValues, identity: RowIdentity): [VariantKey, ...VariantKey[]] {
  const { identifierColumnIds, extentColumnIds: { end, length } = {} } = identity;
  const members = Object.fromEntries(identifierColumnIds.map((id) => [id, valueText(row[id])]));
  return keysByExtent(members, valueText(end && row[end]), valueText(length && row[length]));
}

/** Symbolic alleles used to be stored without their extent. The snapshot tells which of those at one start was meant. */
export function heldKeyOf(
  { variantRef, variantSnapshot }: Pick<WorkspaceVariant, 'variantRef' | 'variantSnapshot'>,
  { extentColumnIds }: RowIdentity,
): VariantKey {
  // Other tables keep the letters of their cells.
  if (!extentColumnIds) return variantRef.variantId;
  const key = plainKey(variantRef.variantId);
  if (!/^\{"alt":"<.*>","chrom":"[^"]*","pos":"\d+","ref":"\w*"\}$/.test(key)) return key;
  return keysByExtent(JSON.parse(key), valueText(variantSnapshot?.end), valueText(variantSnapshot?.size))[0];
}

/** "<DEL>" does not say how much is deleted: two of them with one start are told apart by END, else by SVLEN. */
function keysByExtent(members: Members, end: string, svlen: string): [VariantKey, ...VariantKey[]] {
  const keys: [VariantKey, ...VariantKey[]] = [canonicalJson(members)];
  if (!members['alt']?.startsWith('<')) return keys;
  if (svlen) keys.unshift(canonicalJson({ ...members, svlen }));
  if (end) keys.unshift(canonicalJson({ ...members, end }));
  return keys;
}

/** Members in code-unit order of "name,value"; whole-number names come first, as in any object. */
export function canonicalJson(members: Members): string {
  const pairs = Object.entries(members).sort((a, b) => (a.join() < b.join() ? -1 : 1));
  return JSON.stringify(Object.fromEntries(pairs));
}
