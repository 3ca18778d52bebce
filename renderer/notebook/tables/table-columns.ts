import type { FilterPreset } from '#shared/filter-preset';
import { type BackendViewPreset, type ColumnConfig, PLACE_KEY } from '#shared/table-database';
import { findColumnByKey, findColumnByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import { conditionsOf, isGroup } from '../../query/query-nodes';
import { BAR_ROLES } from '../../table/row-actions/row-facts';

/**
 * Nothing while every column shows. The identifier columns always travel, or hiding one would unmark every row, and so do
 * those that the bar under a row reads.
 */
export function buildColumnsAllowList(
  columns: readonly TableColumn[],
  identifierColumnIds: readonly string[],
): string[] | undefined {
  const shown = columns.filter((column) => column.visible).map((column) => column.key);
  const ofBar = BAR_ROLES.flatMap((role) => findColumnByRole(columns, role)?.key ?? []);
  return shown.length === columns.length ? undefined : [...new Set([...shown, ...identifierColumnIds, ...ofBar])];
}

export function builtInViewPresets(config: ColumnConfig | null): BackendViewPreset[] {
  if (!config) return [];
  const columnSettings = config.columns.map(({ name, pinned }) => ({ columnId: name, visible: true, sticky: pinned }));
  return [
    { id: '__show_all_columns__', name: 'Show All Columns', order: -1, columnSettings },
    ...(config.viewPresets ?? []),
  ];
}

/** The presets whose top-level conditions name only columns of this table. */
export function fittingFilterPresets(
  presets: readonly FilterPreset[],
  columns: readonly TableColumn[],
): FilterPreset[] {
  return presets.filter((preset) => {
    const root = conditionsOf(preset.conditions);
    if (!root || !isGroup(root)) return false;
    const isKnown = (key: string) =>
      findColumnByKey(columns, key) ?? (key === PLACE_KEY && findColumnByRole(columns, 'POSITION'));
    return root.en.every((node) => (isGroup(node) ? columns.length > 0 : isKnown(node.column)));
  });
}
