// What the cursor's cell doesn't show, for whoever reads the table without a pointer.

export interface CellHint {
  text: string;
  /** Styles that put it below the cell, or above one at the bottom. */
  place: Record<string, string>;
}

const ROOM_BELOW = 80;

/** Nothing for a cell that shows all it holds. */
export function cellHint(cell: Element, viewport: Element): CellHint | undefined {
  const parts = [cell, ...cell.querySelectorAll('*')];
  const isCut = parts.some(({ scrollWidth, clientWidth }) => clientWidth > 0 && scrollWidth > clientWidth);
  const titles = parts.slice(isCut ? 0 : 1).map((part) => part.getAttribute('title'));
  const text = titles.filter(Boolean).join('\n');
  if (!text) return undefined;

  const [at, all] = [cell.getBoundingClientRect(), viewport.getBoundingClientRect()];
  const across = at.left - all.left < all.width / 2 ? ['left', at.left - all.left] : ['right', all.right - at.right];
  const down = all.bottom - at.bottom > ROOM_BELOW ? ['top', at.bottom - all.top] : ['bottom', all.bottom - at.top];
  return { text, place: Object.fromEntries([across, down].map(([side, px]) => [side, `${px}px`])) };
}
