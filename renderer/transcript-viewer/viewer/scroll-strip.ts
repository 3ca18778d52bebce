import { afterRenderEffect, Component, computed, type ElementRef, inject, viewChild } from '@angular/core';
import { ColumnAxis } from './column-axis';

/** Browsers cut longer elements off, so a longer region is scaled down to it. */
const LONGEST_CONTENT = 30_000_000;

/** The scroll bar under the tracks. */
@Component({
  selector: 'app-scroll-strip',
  host: { class: 'block' },
  template: `
    <div #strip class="overflow-x-auto overflow-y-hidden" tabindex="-1" (scroll)="follow(strip.scrollLeft)">
      <div class="h-px" [style.width.px]="axis.totalWidth() * scale()"></div>
    </div>
  `,
})
export class ScrollStrip {
  protected readonly axis = inject(ColumnAxis);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  /** As the browser rounded it. A scroll event that still finds it there was caused by writing it. */
  private written = 0;

  protected readonly scale = computed(() => Math.min(1, LONGEST_CONTENT / (this.axis.totalWidth() || 1)));

  constructor() {
    afterRenderEffect(() => {
      const wanted = this.axis.scrollOffset() * this.scale();
      const strip = this.strip().nativeElement;
      if (Math.abs(strip.scrollLeft - wanted) >= 1) strip.scrollLeft = wanted;
      this.written = strip.scrollLeft;
    });
  }

  protected follow(scrollLeft: number): void {
    if (scrollLeft !== this.written) this.axis.scrollTo(scrollLeft / this.scale());
  }
}
