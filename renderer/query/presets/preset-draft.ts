// The form of the filter preset dialog, and the record that it saves.
import type { FilterPreset } from '#shared/filter-preset';
import { isValidPresetName } from '#shared/preset-name';
import type { WhereQueryExtended } from '#shared/query-model';
import type { SemanticDescriptor } from '#shared/table-database';
import { writeFilterText } from '../filter-text';
import { askedPerson, type CallColumn } from './asked-person';
import { namespaceOf, presetIdentity } from './preset-name';

/**
 * The form keeps every field in the shape in which it is typed. Only `presetOf` trims, splits and
 * checks it.
 */
export interface PresetDraft {
  /** Absent for a new preset. */
  edited?: FilterPreset;
  namespace: string;
  name: string;
  /**
   * Null means that there is no query to save, and `presetOf` then yields nothing.
   */
  query: WhereQueryExtended | null;
  description: string;
  /**
   * The raw text with commas, split into tags only on saving.
   */
  tagsInput: string;
  semanticDescriptor?: SemanticDescriptor;
}

/**
 * Fills optional fields with '' or null, so the form has a value for each input. `edited` keeps
 * the untouched original for comparison on saving.
 */
export function draftOf(preset: FilterPreset): PresetDraft {
  return {
    edited: preset,
    namespace: namespaceOf(preset.fullName),
    name: preset.name,
    query: preset.conditions ?? null,
    description: preset.description ?? '',
    tagsInput: preset.tags?.join(', ') ?? '',
    semanticDescriptor: preset.semanticDescriptor,
  };
}

/** Nothing while the form is invalid. */
export function presetOf(
  { namespace, name, query, semanticDescriptor, edited, ...draft }: PresetDraft,
  columns: readonly CallColumn[],
): FilterPreset | undefined {
  // A query that writes out as empty text counts as missing, so a preset without conditions can't
  // be saved.
  if (!namespace || !isValidPresetName(name) || !query || !writeFilterText(query)) return undefined;
  const description = draft.description.trim();
  const person = askedPerson(query, columns, edited);
  // Empty parts vanish: ', b ,, a' becomes ['b', 'a'].
  const tags = draft.tagsInput.split(',').flatMap((tag) => tag.trim() || []);
  // Spreading a falsy value adds no key, so empty fields are absent from the record and not
  // present as undefined.
  return {
    ...presetIdentity(namespace, name),
    conditions: query,
    ...(person && { person }),
    ...(description && { description }),
    ...(tags.length > 0 && { tags }),
    ...(semanticDescriptor && { semanticDescriptor }),
  };
}
