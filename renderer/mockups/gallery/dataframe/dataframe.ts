/*
 * Holds the data and the pure logic of a table of pipeline jobs, with no state of its own. Rows
 * are generated once, then narrowed and ordered by the filter and the sort; selected positions are
 * clamped to the result and turned into a block of cell values. Positions are indexes into the
 * lists passed in, so the functions that take them must get the same filtered rows and columns
 * that the user sees.
 */
import { clamp } from '../../../frame/format/clamp';

export interface PipelineJobRow {
  _id: number;
  job_id: number;
  commit_sha: string;
  status: 'success' | 'failed' | 'running';
  stage: string;
  branch: string;
  author: string;
  duration: number;
  artifacts_mb: number;
}

/**
 * _id cannot be a column, so it is neither searched nor sorted by.
 */
type ColumnKey = Exclude<keyof PipelineJobRow, '_id'>;

export interface DataframeColumn {
  key: ColumnKey;
  label: string;
  type: 'number' | 'code' | 'status' | 'string';
  /** In pixels. */
  width: number;
  visible: boolean;
}

export interface DataframeSort {
  key: ColumnKey;
  direction: 'asc' | 'desc';
}

/** Counts the shown rows and columns from 0. It is a place, not a row: sorting leaves it where it is. */
export interface CellPosition {
  row: number;
  col: number;
}

/** Two opposite corners. */
export interface CellBlock {
  from: CellPosition;
  to: CellPosition;
}

/**
 * The repeats are weights: three of five picks give success.
 */
const STATUSES = ['success', 'success', 'success', 'failed', 'running'] as const;
const STAGES = ['build', 'test', 'lint', 'deploy', 'security'];
const AUTHORS = ['@mira.olt', '@jonas-k', '@tvesna', '@ada_run', '@piet.h'];

export function generateRows(): PipelineJobRow[] {
  // Whole numbers from 0 to limit - 1, which makes it fit as an index.
  const below = (limit: number) => Math.floor(Math.random() * limit);
  const oneOf = <Choice>(choices: readonly Choice[]) => choices[below(choices.length)] as Choice;
  // job_id climbs by 13, from 840300 to 842237 in the last row. The hash is padded because a small
  // number gives few digits: 10 becomes "0000000a".
  return Array.from({ length: 150 }, (_, position) => ({
    _id: position + 1,
    job_id: 840300 + 13 * position,
    commit_sha: below(2 ** 32)
      .toString(16)
      .padStart(8, '0'),
    status: oneOf(STATUSES),
    stage: oneOf(STAGES),
    branch: Math.random() > 0.7 ? 'main' : `feature/TKT-${100 + position}`,
    author: oneOf(AUTHORS),
    duration: 12 + below(300),
    artifacts_mb: Math.round(Math.random() * 5000) / 100,
  }));
}

/** Only what is in sight is searched. */
export function shownRows(
  rows: readonly PipelineJobRow[],
  columns: readonly DataframeColumn[],
  filter: string,
  sort: DataframeSort | undefined,
): readonly PipelineJobRow[] {
  const wanted = filter.trim().toLowerCase();
  // The visible flag is not read here, so the caller has to pass only the columns in sight. Raw
  // values are matched, not labels.
  const found = wanted
    ? rows.filter((row) => columns.some(({ key }) => `${row[key]}`.toLowerCase().includes(wanted)))
    : rows;
  if (!sort) return found;
  const { key, direction } = sort;
  const sign = direction === 'asc' ? 1 : -1;
  // Numbers compare as numbers and strings by character code. toSorted copies, so the caller's
  // rows keep their order and switching the sort off brings it back.
  return found.toSorted((a, b) => (a[key] === b[key] ? 0 : a[key] < b[key] ? -sign : sign));
}

/** Ascending, descending, off. Another column begins anew. */
export function nextSort(sort: DataframeSort | undefined, key: ColumnKey): DataframeSort | undefined {
  if (sort?.key !== key) return { key, direction: 'asc' };
  return sort.direction === 'asc' ? { key, direction: 'desc' } : undefined;
}

/** A position past the last row or column counts as the last one. Undefined when nothing is shown. */
export function withinShown(
  position: CellPosition | undefined,
  rowCount: number,
  columnCount: number,
): CellPosition | undefined {
  // Without this, an empty table would give an upper limit of -1.
  if (!position || rowCount === 0 || columnCount === 0) return undefined;
  return { row: clamp(position.row, 0, rowCount - 1), col: clamp(position.col, 0, columnCount - 1) };
}

export function isInBlock({ row, col }: CellPosition, { from, to }: CellBlock): boolean {
  // Both ends count, and the corners may come in either order.
  const isBetween = (value: number, a: number, b: number) => value >= Math.min(a, b) && value <= Math.max(a, b);
  return isBetween(row, from.row, to.row) && isBetween(col, from.col, to.col);
}

export function blockCells(
  rows: readonly PipelineJobRow[],
  columns: readonly DataframeColumn[],
  { from, to }: CellBlock,
): (string | number)[][] {
  // slice leaves out its end, hence the + 1. Corners must be clamped beforehand, since a negative
  // index would count from the end.
  const shownColumns = columns.slice(Math.min(from.col, to.col), Math.max(from.col, to.col) + 1);
  return rows
    .slice(Math.min(from.row, to.row), Math.max(from.row, to.row) + 1)
    .map((row) => shownColumns.map(({ key }) => row[key]));
}
