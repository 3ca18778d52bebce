import { followDrag } from '../../frame/browser/follow-drag';

const JITTER_PIXELS = 3;

/** A drawing that follows the pointer ends a drag where it began, so the browser reports a click as well. */
export class DragOrClick {
  /** False once the last press has travelled. */
  isClick = true;

  follow(press: PointerEvent, onMove: (dx: number, dy: number) => void): void {
    if (press.button !== 0) return;
    this.isClick = true;
    followDrag(press, (dx, dy) => {
      this.isClick &&= Math.hypot(dx, dy) <= JITTER_PIXELS;
      if (!this.isClick) onMove(dx, dy);
    });
  }
}
