/*
 * Decides which columns the sample list shows and how wide they are. Stored settings are first
 * reduced to what is still valid, then the visible keys select the columns, and last the widths
 * are stretched to the room available. The functions are pure and return new objects, so the
 * chosen widths are not altered by the stretching.
 */
import { clamp } from '../../frame/format/clamp';

/** What can be shown or hidden, in the menu's order. */
export const OPTIONAL_COLUMNS = [
  { key: 'project', label: 'Project' },
  { key: 'sequencingId', label: 'Sequencing ID' },
  { key: 'organizations', label: 'Organizations' },
  { key: 'status', label: 'Status' },
  { key: 'metrics', label: 'Metrics' },
  { key: 'assignment', label: 'Assigned To' },
] as const;

/** In the table's order. A narrow window has no room for the minor ones. */
const COLUMNS = [
  { key: 'sample', caption: 'Sample', width: 220, shownBy: undefined, isMinor: false },
  { key: 'status', caption: 'Status', width: 130, shownBy: 'status', isMinor: false },
  { key: 'project', caption: 'Project', width: 160, shownBy: 'project', isMinor: false },
  { key: 'sequencingId', caption: 'Sequencing ID', width: 140, shownBy: 'sequencingId', isMinor: false },
  { key: 'organizations', caption: 'Organizations', width: 180, shownBy: 'organizations', isMinor: false },
  { key: 'reads', caption: 'Reads', width: 110, shownBy: 'metrics', isMinor: true },
  { key: 'coverage', caption: 'Coverage', width: 170, shownBy: 'metrics', isMinor: true },
  { key: 'assignment', caption: 'Assigned To', width: 170, shownBy: 'assignment', isMinor: true },
] as const;

export type Column = (typeof COLUMNS)[number];
export type ColumnKey = Column['key'];
export type ColumnWidths = Record<string, number>;

/**
 * Part of every table width, though the checkbox is not among the columns and takes no share of
 * spare room.
 */
export const CHECKBOX_WIDTH = 40;

export const clampColumnWidth = (width: number) => clamp(width, 50, 600);

export function initialVisibleColumns(stored: readonly string[] | null): readonly string[] {
  // Keys that no longer name a column are dropped. If none is left, or the stored list was empty,
  // the default three apply.
  const known = stored?.filter((key) => OPTIONAL_COLUMNS.some((column) => column.key === key)) ?? [];
  return known.length > 0 ? known : ['project', 'status', 'assignment'];
}

export function initialColumnWidths(stored: ColumnWidths | null): ColumnWidths {
  // Going through the known columns gives each one a width and drops stored widths of others. A
  // stored 20 becomes 50, and 900 becomes 600.
  return Object.fromEntries(COLUMNS.map(({ key, width }) => [key, clampColumnWidth(stored?.[key] ?? width)]));
}

export function shownColumns(visible: readonly string[]): Column[] {
  // The sample column has no key to hide it and always stays. "metrics" brings both reads and
  // coverage.
  return COLUMNS.filter(({ shownBy }) => !shownBy || visible.includes(shownBy));
}

export function tableWidth(shown: readonly Column[], widths: ColumnWidths): number {
  return shown.reduce((sum, { key, width }) => sum + (widths[key] ?? width), CHECKBOX_WIDTH);
}

/** Spreads the spare room evenly, in whole pixels. Rounding never adds up to more, which would bring a scroll bar. */
export function filledWidths(shown: readonly Column[], widths: ColumnWidths, available: number): ColumnWidths {
  // Zero when the columns already need more than the room: they keep their widths and the table is
  // wider than its room.
  let spare = Math.max(0, available - tableWidth(shown, widths));
  const filled = shown.map(({ key, width }, index) => {
    // Dividing what is left by the columns still to come makes the shares add up exactly: 282
    // spare pixels over four columns give 71, 70, 71 and 70.
    const share = Math.round(spare / (shown.length - index));
    spare -= share;
    // What a column cannot take beyond its limit is not passed on to the others, so the table may
    // end narrower than the room.
    return [key, clampColumnWidth((widths[key] ?? width) + share)];
  });
  // Hidden columns keep their entries, so their widths are there when they are shown again.
  return { ...widths, ...Object.fromEntries(filled) };
}
