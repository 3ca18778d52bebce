import { afterRenderEffect, type ElementRef, type Signal, signal } from '@angular/core';

export interface ElementSize {
  width: number;
  height: number;
}

/** Follows an element's content box. `initial` holds until it is first measured; a hidden element keeps its last size. */
export function elementSize(element: () => ElementRef<Element> | undefined, initial: ElementSize): Signal<ElementSize> {
  const size = signal(initial);
  afterRenderEffect((onCleanup) => {
    const observed = element()?.nativeElement;
    if (!observed || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(([entry]) => {
      const { width, height } = entry?.contentRect ?? {};
      if (width && height) size.set({ width, height });
    });
    observer.observe(observed);
    onCleanup(() => observer.disconnect());
  });
  return size.asReadonly();
}
