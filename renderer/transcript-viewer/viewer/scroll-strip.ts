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
      <div class="h-px" [style.width.px]="contentWidth()"></div>
    </div>
  `,
})
export class ScrollStrip {
  protected readonly axis = inject(ColumnAxis);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  /** As the browser rounded it. A scroll event that still finds it there was caused by writing it. */
  private written = 0;

  protected readonly contentWidth = computed(() => Math.min(this.axis.totalWidth(), LONGEST_CONTENT));
  /** So that both ends of a shorter strip are the ends of the region. */
  private readonly scale = computed(() => {
    const rest = (width: number) => Math.max(1, width - this.axis.viewportWidth());
    return rest(this.contentWidth()) / rest(this.axis.totalWidth());
  });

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
