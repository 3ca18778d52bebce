import { afterNextRender, DestroyRef, Directive, DOCUMENT, ElementRef, inject, output } from '@angular/core';

/** Scrolling by less than this changes nothing, and at least as much is ready beyond either edge of the screen. */
const STEP = 500;

export interface Stretch {
  top: number;
  bottom: number;
}

/** Tells an element's width, and which stretch of its height is on the screen or near it. */
@Directive({ selector: '[appMeasuredArea]' })
export class MeasuredArea {
  readonly widthChange = output<number>();
  readonly nearChange = output<Stretch>();
  /** The page, or a pane around the element, has scrolled. */
  readonly scrolled = output();

  constructor() {
    const area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const document = inject(DOCUMENT);
    const destroyRef = inject(DestroyRef);

    const measureNear = () => {
      const above = Math.max(0, Math.floor(-area.getBoundingClientRect().top / STEP) * STEP);
      this.nearChange.emit({ top: above - STEP, bottom: above + Math.max(innerHeight, screen.height) + 2 * STEP });
    };
    const onScroll = ({ target }: Event) => {
      if (!(target instanceof Node && target.contains(area))) return;
      measureNear();
      this.scrolled.emit();
    };

    afterNextRender(() => {
      if (typeof ResizeObserver === 'undefined') return;
      const observer = new ResizeObserver(() => {
        this.widthChange.emit(area.clientWidth);
        measureNear();
      });
      observer.observe(area);
      document.addEventListener('scroll', onScroll, { capture: true, passive: true });
      destroyRef.onDestroy(() => {
        observer.disconnect();
        document.removeEventListener('scroll', onScroll, { capture: true });
      });
    });
  }
}
