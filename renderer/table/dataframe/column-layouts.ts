// The order and visibility of a dataframe's columns, and their form as a saved view.
import type { ViewPreset, ViewPresetColumn } from '#shared/view-preset';
import type { DataframeColumn } from './dataframe-column';

type Columns = readonly DataframeColumn[];

export function isAmong(columns: readonly { name: string }[], column: { name: string }): boolean {
  return columns.some(({ name }) => name === column.name);
}

/** What must change for the page to look like the view. Columns that it does not name end up last and hidden. */
export function changesForView(view: ViewPreset, available: Columns, visible: Columns) {
  const onPage = (named: ViewPresetColumn[]) => [
    ...new Set(named.flatMap(({ name }) => available.find((column) => column.name === name) ?? [])),
  ];
  const wanted = view.columns.filter((column) => column.visible);
  return {
    order: [...onPage(view.columns), ...available.filter((column) => !isAmong(view.columns, column))],
    hide: visible.filter((column) => !isAmong(wanted, column)),
    show: onPage(wanted).filter((column) => !isAmong(visible, column)),
  };
}

/** A view may serve several tables: the stored columns that this page lacks are kept. */
export function columnsToSave(
  available: Columns,
  visible: Columns,
  stored: ViewPresetColumn[] = [],
): ViewPresetColumn[] {
  return [
    ...available.map(({ name, sticky }) => ({ name, visible: isAmong(visible, { name }), sticky })),
    ...stored.filter((column) => !isAmong(available, column)),
  ];
}

/** Moves a column within the listed ones; the others keep their places. Nothing when it would not move. */
export function moveListedColumn(available: Columns, listed: Columns, moved: DataframeColumn, to: number) {
  const from = listed.indexOf(moved);
  if (from < 0 || from === to || !listed[to]) return undefined;
  const reordered = listed.toSpliced(from, 1).toSpliced(to, 0, moved);
  return available.map((column) => reordered[listed.indexOf(column)] ?? column);
}
