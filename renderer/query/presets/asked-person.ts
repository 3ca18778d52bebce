// Some keys name no person: `fmt_GT` is the first sample's. Joint callers sort a family by its numbers, so that a filter
// saved for a child may ask for the father's calls in the next file.
import type { FilterPreset } from '#shared/filter-preset';
import type { QueryNode, WhereQueryExtended } from '#shared/query-model';
import { conditionsIn, conditionsOf, sameContent } from '../query-nodes';

/** `person` is whose calls it holds, where its key does not say so. */
export interface CallColumn {
  name: string;
  person?: string;
}

/** What a saved filter keeps: whose calls it asks for. Who leaves its conditions alone has not looked at them. */
export function askedPerson(
  query: WhereQueryExtended,
  columns: readonly CallColumn[],
  edited?: FilterPreset,
): string | undefined {
  if (edited?.conditions && sameContent(query, edited.conditions)) return edited.person;
  return askedColumns(query, columns)[0]?.person ?? edited?.person;
}

/** Of those conditions of a loaded filter that still stand. Empty where they ask for the same person. */
export function otherPersonText(
  { person, conditions }: FilterPreset,
  columns: readonly CallColumn[],
  current: QueryNode | undefined,
): string {
  const standing = askedColumns(current, askedColumns(conditions, columns));
  const [first, ...more] = standing.filter((column) => column.person !== person);
  if (!person || !first) return '';
  const keys = [...new Set([first, ...more].map(({ name }) => name))];
  const [was, is] = keys.length > 1 ? ['were', 'they are'] : ['was', 'it is'];
  return `${keys.join(', ')} ${was} ${person}'s. Here ${is} ${first.person}'s.`;
}

function askedColumns(query: WhereQueryExtended | undefined, columns: readonly CallColumn[]): CallColumn[] {
  const asked = new Set(conditionsIn(conditionsOf(query)).map(({ column }) => column.toLowerCase()));
  return columns.filter(({ name, person }) => person !== undefined && asked.has(name.toLowerCase()));
}
