/**
 * Computes the CSS position of a panel from a row's rectangle and the window height, both in
 * pixels of the viewport. The result goes straight into styles, so unused sides are `auto`. The
 * full-screen placement is a constant that needs no row.
 */
export interface Placement {
  top: string;
  bottom: string;
  left: string;
  width: string;
  height: string;
  maxHeight: string;
  transformOrigin: string;
}

const PREFERRED_HEIGHT = 450;
const LEAST_ROOM = 300;

/** Lies on the row's edge towards the side with more room, or in mid-window when neither side has enough. */
export function placePanel(row: Pick<DOMRect, 'top' | 'bottom' | 'left' | 'width'>, windowHeight: number): Placement {
  const below = windowHeight - row.bottom;
  const room = Math.max(below, row.top);
  const placement = { left: `${row.left}px`, width: `${row.width}px`, height: 'auto' };
  if (room < LEAST_ROOM) {
    // A window of 400 would give -25, so the top is held at 10, and the height limit of 380 leaves
    // 10 below as well.
    const top = Math.max(10, (windowHeight - PREFERRED_HEIGHT) / 2);
    const maxHeight = Math.min(PREFERRED_HEIGHT, windowHeight - 20);
    return { ...placement, top: `${top}px`, bottom: 'auto', maxHeight: `${maxHeight}px`, transformOrigin: 'center' };
  }
  const maxHeight = `${Math.min(PREFERRED_HEIGHT, room - 10)}px`;
  // Equal room goes below. The offset of one pixel makes the panel overlap the row's edge.
  return below >= row.top
    ? { ...placement, top: `${row.bottom - 1}px`, bottom: 'auto', maxHeight, transformOrigin: 'top' }
    : { ...placement, top: 'auto', bottom: `${windowHeight - row.top - 1}px`, maxHeight, transformOrigin: 'bottom' };
}

export const FULL_SCREEN: Placement = {
  top: '48px',
  left: '48px',
  bottom: 'auto',
  width: 'calc(100vw - 96px)',
  height: 'calc(100vh - 96px)',
  maxHeight: 'calc(100vh - 96px)',
  transformOrigin: 'center',
};
