// Pinned columns are an unbroken run at the start of the visible ones. Hidden columns neither join nor break it.

export interface Pinnable {
  visible: boolean;
  sticky?: boolean;
}

export function getStickyPrefixLength(columns: readonly Pinnable[]): number {
  const visible = columns.filter((column) => column.visible);
  const firstLoose = visible.findIndex((column) => !column.sticky);
  return firstLoose === -1 ? visible.length : firstLoose;
}

/** The run grows and shrinks only at its end. */
export function canToggleSticky(visibleIndex: number, prefixLength: number): boolean {
  return visibleIndex === prefixLength || visibleIndex === prefixLength - 1;
}

/** The columns, at most two, whose pin may be switched. */
export function columnsWithFreePin<Column extends Pinnable>(columns: readonly Column[]): Column[] {
  const prefixLength = getStickyPrefixLength(columns);
  return columns.filter((column) => column.visible).filter((_, index) => canToggleSticky(index, prefixLength));
}

export function getStickyToggleTooltip(column: Pinnable, canToggle: boolean): string {
  if (column.sticky) return 'Unpin column';
  return canToggle ? 'Pin column' : 'Move this column next to the pinned columns to pin it';
}

export function normalizeStickyFlags<Column extends Pinnable>(columns: readonly Column[]): Column[] {
  const firstLoose = columns.findIndex((column) => column.visible && !column.sticky);
  return columns.map((column, index) =>
    firstLoose !== -1 && index > firstLoose && column.visible && column.sticky ? { ...column, sticky: false } : column,
  );
}
