// Changes of a column list. Positions count hidden columns too.
import type { BackendViewPreset } from '#shared/table-database';
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import type { TableColumn } from '../../query/columns/table-column';
import { withCurrentNames } from './former-names';
import { withOtherSamples } from './other-samples';
import { normalizeStickyFlags, type Pinnable } from './pinned-run';

/** Takes a column out and puts it back at `toIndex` of the shortened list. A move that leads nowhere changes nothing. */
export function reorderColumn<Column extends Pinnable>(
  columns: Column[],
  fromIndex: number,
  toIndex: number,
): Column[] {
  const moved = columns[fromIndex];
  if (!moved || !columns[toIndex] || fromIndex === toIndex) return columns;
  return normalizeStickyFlags(columns.toSpliced(fromIndex, 1).toSpliced(toIndex, 0, moved));
}

/** A user's layout leaves the columns it does not name shown or hidden; a built-in one hides them. */
export function applyViewPreset(
  columns: readonly TableColumn[],
  preset: ViewPreset | BackendViewPreset,
): TableColumn[] {
  if ('columnSettings' in preset) {
    const entries = preset.columnSettings.map(({ columnId, ...flags }) => ({ name: columnId, ...flags }));
    const hidden = (column: TableColumn) => ({ ...column, visible: false });
    return arrange(columns, entries, (column, name) => column.key === name, hidden);
  }
  return arrange(columns, entriesFor(columns, preset), (column, name) => column.name === name || column.key === name);
}

/** As the preset dialog loads a layout: by display name only. */
export function loadViewPreset(columns: readonly TableColumn[], preset: ViewPreset): TableColumn[] {
  return arrange(columns, entriesFor(columns, preset), (column, name) => column.name === name);
}

function entriesFor(columns: readonly TableColumn[], preset: ViewPreset): readonly ViewPresetColumn[] {
  return withOtherSamples(withCurrentNames(preset.columns, columns), columns);
}

export function toViewPresetColumns(columns: readonly ViewPresetColumn[]): ViewPresetColumn[] {
  return columns.map(({ name, visible, sticky }) => ({ name, visible, sticky: sticky ?? false }));
}

function arrange(
  columns: readonly TableColumn[],
  entries: readonly { name: string; visible?: boolean; sticky?: boolean }[],
  matches: (column: TableColumn, name: string) => boolean,
  unlisted = (column: TableColumn) => column,
): TableColumn[] {
  // Each entry uses its column up, so two columns of one name both appear, once.
  const rest = [...columns];
  const listed = entries.flatMap(({ name, visible, sticky }) => {
    const index = rest.findIndex((column) => matches(column, name));
    const taken = index === -1 ? [] : rest.splice(index, 1);
    return taken.map((column) => ({ ...column, visible: visible ?? column.visible, sticky: sticky ?? false }));
  });
  return normalizeStickyFlags([...listed, ...rest.map((column) => ({ ...unlisted(column), sticky: false }))]);
}
