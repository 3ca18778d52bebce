// Which rows and columns the grid draws. Its speed depends on the number of cells on the page, and on little else.

export const ROW_HEIGHT = 36;
/** The selection column and the workspace column. */
export const CONTROL_WIDTH = 32;
export const MIN_COLUMN_WIDTH = 40;

const ROW_BUFFER = 8;
const COLUMN_BUFFER_PX = 160;
/** Drawn columns change by steps, at both ends at once: every change lays out all rows on screen. */
const COLUMN_STEP_PX = 120;
const LEAST_ROOM_TO_SCROLL = 120;

/** From `start` up to, not including, `end`. */
export interface Span {
  start: number;
  end: number;
}

export function sameSpan(a: Span, b: Span): boolean {
  return a.start === b.start && a.end === b.end;
}

export function rowsInView(count: number, scrollTop: number, height: number): Span {
  const end = Math.min(count, Math.ceil((scrollTop + height) / ROW_HEIGHT) + ROW_BUFFER);
  return { start: Math.min(end, Math.max(0, Math.floor(scrollTop / ROW_HEIGHT) - ROW_BUFFER)), end };
}

/** The style variable in which the grid keeps a column's width. A key may hold any character. */
export function widthVariable({ key }: { key: string }): string {
  return `--width-${key.replace(/[^a-zA-Z0-9]/g, (character) => `_${character.charCodeAt(0)}_`)}`;
}

export function cssWidth(column: { key: string }): string {
  return `var(${widthVariable(column)})`;
}

/** The left edge of every column, and then the right edge of the last. */
export function columnEdges(widths: readonly number[]): number[] {
  let edge = 0;
  return [0, ...widths.map((width) => (edge += width))];
}

/** How many of these pinned columns stay in place. Any more would cover all other columns, however far one scrolled. */
export function pinsThatFit(widths: readonly number[], room: number): number {
  return columnEdges(widths)
    .slice(1)
    .filter((edge) => edge <= room - LEAST_ROOM_TO_SCROLL).length;
}

export function columnsInView(edges: readonly number[], scrollLeft: number, width: number): Span {
  const left = Math.floor(scrollLeft / COLUMN_STEP_PX) * COLUMN_STEP_PX;
  const lastBefore = edges.findLastIndex((edge) => edge <= left - COLUMN_BUFFER_PX);
  const firstAfter = edges.findIndex((edge) => edge >= left + COLUMN_STEP_PX + width + COLUMN_BUFFER_PX);
  return { start: Math.max(0, lastBefore), end: firstAfter === -1 ? edges.length - 1 : firstAfter };
}

/** The scroll position nearest to the present one that shows the whole span, or at least its start. */
export function scrollToShow({ start, end }: Span, position: number, size: number): number {
  return Math.min(start, Math.max(position, end - size));
}
