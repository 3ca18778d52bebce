import { clamp } from '../../frame/format/clamp';

/** The cell that the keyboard acts on, among the page's rows and the visible columns. */
export interface GridCursor {
  row: number;
  column: number;
}

export const HEADER_ROW = -1;

export interface GridSize {
  rows: number;
  columns: number;
  rowsPerScreen: number;
}

export function keepInside({ row, column }: GridCursor, size: Pick<GridSize, 'rows' | 'columns'>): GridCursor {
  return { row: clamp(row, HEADER_ROW, size.rows - 1), column: clamp(column, 0, size.columns - 1) };
}

/** Where a key takes the cursor; nowhere for a key that does not move it. With `far`, it goes to the edge. */
export function moveCursor(cursor: GridCursor, key: string, far: boolean, size: GridSize): GridCursor | undefined {
  const { row, column } = cursor;
  const step = far ? Infinity : 1;
  const targets: Record<string, Partial<GridCursor>> = {
    ArrowUp: { row: far ? 0 : row - 1 },
    ArrowDown: { row: row + step },
    ArrowLeft: { column: column - step },
    ArrowRight: { column: column + step },
    PageUp: { row: Math.max(0, row - size.rowsPerScreen) },
    PageDown: { row: row + size.rowsPerScreen },
    Home: { column: 0, row: far ? 0 : row },
    End: { column: Infinity, row: far ? Infinity : row },
  };
  const target = targets[key];
  return target && keepInside({ ...cursor, ...target }, size);
}
