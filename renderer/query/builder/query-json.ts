/*
 * Turns JSON text into a query by parsing it and then checking its shape, from the sort list down
 * through the nested nodes, so that later code can rely on the type.
 */
import { LogicOperator, memberFor, Operator } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import type { WhereQueryExtended } from '#shared/query-model';

/** Throws, with a message for the user, for a text that is not JSON or not a query. */
export function parseQueryJson(text: string): WhereQueryExtended {
  const parsed: unknown = JSON.parse(text);
  if (isQuery(parsed)) return parsed;
  throw new Error(
    'This JSON is not a query. Write a group {"op", "en"} or a condition {"column", "operator", "value"}, with an optional "sort" list.',
  );
}

function isQuery(value: unknown): value is WhereQueryExtended {
  if (!isRecord(value)) return false;
  // The sort is checked apart from the tree. A query of a sort alone, or {}, therefore passes with
  // no node at all.
  const { sort = [], ...rest } = value;
  return Array.isArray(sort) && sort.every(isSortEntry) && (Object.keys(rest).length === 0 || isNode(rest));
}

function isNode(value: unknown): boolean {
  if (!isRecord(value)) return false;
  const { op, en, column, operator } = value;
  if (column === undefined) return memberFor(LogicOperator, op) !== undefined && Array.isArray(en) && en.every(isNode);
  // Wraps and flattens by one level, so 5 and [5] are checked alike. A missing value passes; an
  // object or a list within a list does not.
  const isPlain = [value['value']].flat().every((item) => item === null || typeof item !== 'object');
  return en === undefined && typeof column === 'string' && memberFor(Operator, operator) !== undefined && isPlain;
}

function isSortEntry(value: unknown): boolean {
  if (!isRecord(value) || typeof value['name'] !== 'string') return false;
  return [value['ascending'], value['nullsLast']].every((flag) => flag === undefined || typeof flag === 'boolean');
}
