/*
 * Turns pointer drags and arrow keys into a new panel size and writes it to the two-way `size`
 * model, so the parent's value follows. Both ways end in `resize`, which gives the travel its sign
 * by edge, then rounds and clamps. A drag counts from the size at the press, a key press from the
 * current size.
 */
import { computed, Directive, input, model } from '@angular/core';
import { followDrag } from '../../frame/browser/follow-drag';
import { clamp } from '../../frame/format/clamp';

const KEY_STEP = 20;
const ARROWS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };
/**
 * The keys double as the allowed values of the `edge` input. An edge added here also needs its
 * axis in `startDrag` and its sign in `resize`.
 */
const EDGE_CLASSES = {
  right: 'inset-y-0 -right-0.5 w-1 cursor-col-resize',
  left: 'inset-y-0 -left-0.5 w-1 cursor-col-resize',
  top: 'inset-x-0 -top-1 h-2 cursor-row-resize py-0.5 bg-clip-content',
};

/** Takes an arrow key: -1 for left and up, 1 for right and down. Any other key is 0 and is left alone. */
export function arrowStep(event: KeyboardEvent): number {
  const step = ARROWS[event.key] ?? 0;
  if (step !== 0) event.preventDefault();
  return step;
}

/** A strip along one edge of a positioned panel. Dragging it, or the arrow keys, change the panel's size. */
@Directive({
  selector: '[appResizeHandle]',
  host: {
    role: 'separator',
    tabindex: '0',
    class:
      'absolute z-20 touch-none outline-none transition-colors hover:bg-primary/60 focus-visible:bg-primary active:bg-primary',
    '[class]': 'edgeClass()',
    '[attr.aria-orientation]': 'edge() === "top" ? "horizontal" : "vertical"',
    '[attr.aria-valuenow]': 'size()',
    '[attr.aria-valuemin]': 'min()',
    '[attr.aria-valuemax]': 'max()',
    '(pointerdown)': 'startDrag($event)',
    '(keydown)': 'step($event)',
  },
})
export class ResizeHandle {
  readonly edge = input.required<keyof typeof EDGE_CLASSES>({ alias: 'appResizeHandle' });
  readonly size = model.required<number>();
  readonly min = input.required<number>();
  readonly max = input.required<number>();

  protected readonly edgeClass = computed(() => EDGE_CLASSES[this.edge()]);

  protected startDrag(press: PointerEvent): void {
    // Read once at the press, because each offset of the drag is added to this size and not to the
    // one the last move left.
    const from = this.size();
    followDrag(press, (dx, dy) => this.resize(from, this.edge() === 'top' ? dy : dx));
  }

  protected step(event: KeyboardEvent): void {
    // A key that is no arrow gives a travel of 0, which leaves a whole size within the limits as
    // it is.
    this.resize(this.size(), arrowStep(event) * KEY_STEP);
  }

  /**
   * Positive travel is right or down, which enlarges only a panel held by its right edge. At the
   * other edges the sign flips: from 300, a travel of -20 at the left edge gives 320.
   */
  private resize(from: number, travel: number): void {
    const size = from + (this.edge() === 'right' ? travel : -travel);
    this.size.set(clamp(Math.round(size), this.min(), this.max()));
  }
}
