// Saved filters and views. A preset's id is its full name, which holds a "/" and so travels in the query.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText, keptAsSent, listOf, LONGEST_LIST, pageIndex, pageSize } from '#shared/api/fields';
import type { FilterPreset } from '#shared/filter-preset';
import { isValidPresetName } from '#shared/preset-name';
import type { WhereQueryExtended } from '#shared/query-model';
import type { UserSettings, ViewPreset } from '#shared/view-preset';

/**
 * One path serves reading, saving and deleting filters; the method and the query tell these
 * requests apart.
 */
const FILTERS = '/api-x/sql-queries';
const VIEWS = '/api-x/selected-columns';
const SETTINGS = '/api-x/v1/user-settings';

/**
 * An empty text passes; only more than 200 characters are refused.
 */
const shortText = v.pipe(v.string(), v.maxLength(200));

/**
 * Whoever sends a descriptor must send all three parts. Saving a preset may leave the descriptor
 * out, but setting or clearing a default view needs it.
 */
const semanticDescriptor = v.object({ authority: shortText, contentType: shortText, semanticVersion: shortText });

/** What its sender knows to be stored under the name, null for nothing. Without it, as from a script, the last one wins. */
/* @__NO_SIDE_EFFECTS__ */
const seen = <Preset extends object>() => v.optional(v.nullable(keptAsSent<Partial<Preset>>()));

/**
 * Spread into both save bodies, so filters and views obey one rule for names. Only `name` is
 * checked by that rule; `namespace` may be any text.
 */
const preset = {
  namespace: v.string(),
  name: v.pipe(
    v.string(),
    v.check((name) => isValidPresetName(name), 'The name of a preset has 1 to 20 letters, digits, "_" or "-".'),
  ),
  semanticDescriptor: v.optional(semanticDescriptor),
};

const one = v.object({ id: filledText });
/**
 * With neither parameter given, page 0 with 100 presets is asked for. The list of analyses counts
 * from 1 instead.
 */
const paging = { page: v.optional(pageIndex, 0), pageSize: v.optional(pageSize, 100) };

/** One page of them, or with an `id` that one preset. */
export const getFilterPresets = endpoint('GET', FILTERS, {
  query: v.object({ ...paging, id: v.optional(filledText) }),
  answer: answers<FilterPreset[] | FilterPreset>(),
});

/**
 * The body carries `namespace` and `name` apart, whereas reading and deleting take the full name
 * as `id`.
 */
export const saveFilterPreset = endpoint('POST', FILTERS, {
  body: v.object({
    ...preset,
    seen: seen<FilterPreset>(),
    conditions: v.optional(keptAsSent<WhereQueryExtended>()),
    person: v.optional(v.string()),
    description: v.optional(v.string()),
    tags: v.optional(listOf(v.string())),
  }),
  answer: answers<FilterPreset>(),
});

export const deleteFilterPreset = endpoint('DELETE', FILTERS, { query: one, answer: answers<void>() });

export const listViewPresets = endpoint('GET', VIEWS, { query: v.object(paging), answer: answers<ViewPreset[]>() });

/**
 * The slash at the end sets this path apart from that of the list. Both are GET, so without it two
 * endpoints would share one method and path.
 */
export const getViewPreset = endpoint('GET', `${VIEWS}/`, { query: one, answer: answers<ViewPreset>() });

/**
 * `columns` is required, unlike the `conditions` of a filter. Each column must say whether it is
 * visible, and only `sticky` may be absent.
 */
export const saveViewPreset = endpoint('POST', VIEWS, {
  body: v.object({
    ...preset,
    seen: seen<ViewPreset>(),
    columns: listOf(
      v.object({ name: v.string(), visible: v.boolean(), sticky: v.optional(v.boolean()) }),
      LONGEST_LIST,
    ),
  }),
  answer: answers<ViewPreset>(),
});

export const deleteViewPreset = endpoint('DELETE', VIEWS, { query: one, answer: answers<void>() });

export const getUserSettings = endpoint('GET', SETTINGS, { answer: answers<UserSettings>() });

export const setDefaultViewPreset = endpoint('POST', `${SETTINGS}/actions/set-default-view-preset`, {
  body: v.object({ semanticDescriptor, selectedColumnsFullName: v.pipe(filledText, v.maxLength(200)) }),
  answer: answers<UserSettings>(),
});

/**
 * No preset is named here: the descriptor alone says which default to clear.
 */
export const clearDefaultViewPreset = endpoint('POST', `${SETTINGS}/actions/clear-default-view-preset`, {
  body: v.object({ semanticDescriptor }),
  answer: answers<UserSettings>(),
});
