import { Directive, ElementRef, inject, output, signal } from '@angular/core';

const CLICK_TOLERANCE = 3;

/** The pointer over a drawing: a drag pans it, and the wheel with Ctrl zooms it. */
@Directive({
  selector: '[appPanZoom]',
  host: {
    class: 'touch-pan-y',
    '[class]': 'isDragging() ? "cursor-grabbing" : "cursor-grab"',
    '(pointerdown)': 'press($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'release()',
    '(pointercancel)': 'release()',
    '(pointerleave)': 'leave($event)',
    '(wheel)': 'wheel($event)',
  },
})
export class PanZoom {
  /** In pixels, since the last report. */
  readonly panned = output<number>();
  readonly pannedDown = output<number>();
  readonly zoomed = output<{ factor: number; x: number }>();
  readonly hovered = output<number | undefined>();
  readonly draggingChange = output<boolean>();

  private readonly drawing = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private last: PointerEvent | undefined;

  protected readonly isDragging = signal(false);

  protected press(event: PointerEvent): void {
    if (event.button === 0) this.last = event;
  }

  protected move(event: PointerEvent): void {
    this.hovered.emit(this.xOf(event));
    // A context menu swallows the release.
    if (event.buttons === 0) this.release();
    if (!this.last) return;
    const [dx, dy] = [event.clientX - this.last.clientX, event.clientY - this.last.clientY];
    if (!this.isDragging()) {
      if (Math.hypot(dx, dy) <= CLICK_TOLERANCE) return;
      // Not at the press: the click of a captured pointer goes to the drawing, and never to the item under it.
      if (event.isTrusted) this.drawing.setPointerCapture(event.pointerId);
      this.setDragging(true);
    }
    this.last = event;
    this.panned.emit(dx);
    this.pannedDown.emit(dy);
  }

  /** A quick drag leaves at its first move, and goes on from out there. */
  protected leave(event: PointerEvent): void {
    this.move(event);
    // A release out there is not heard of.
    if (!this.isDragging()) this.release();
    this.hovered.emit(undefined);
  }

  protected release(): void {
    this.last = undefined;
    this.setDragging(false);
  }

  protected wheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    this.zoomed.emit({ factor: event.deltaY < 0 ? 1.25 : 0.8, x: this.xOf(event) });
  }

  private setDragging(isDragging: boolean): void {
    this.isDragging.set(isDragging);
    this.draggingChange.emit(isDragging);
  }

  private xOf({ clientX }: MouseEvent): number {
    return clientX - this.drawing.getBoundingClientRect().left;
  }
}
