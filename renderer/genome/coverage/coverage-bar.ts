/*
 * Draws a percentage as a small bar with its number, both coloured by how complete the coverage
 * is.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';

@Component({
  selector: 'app-coverage-bar',
  imports: [DecimalPipe],
  host: { class: 'flex items-center gap-2' },
  template: `
    <div class="h-1.5 min-w-6 flex-1 overflow-hidden rounded-full bg-base-300">
      <div class="h-full" [class]="shade().bar" [style.width.%]="percent() ?? 0"></div>
    </div>
    <span class="w-11 text-right font-medium" [class]="shade().text">{{ percent() | number: '1.0-1' }}%</span>
  `,
})
export class CoverageBar {
  readonly percent = input.required<number | undefined>();

  /**
   * Only exactly 100 counts as complete: 99.96 is rounded to 100% in the text but keeps the
   * warning shade, which starts at 95.
   */
  protected readonly shade = computed(() => {
    const percent = this.percent() ?? 0;
    if (percent === 100) return { bar: 'bg-success', text: 'text-success' };
    return percent >= 95 ? { bar: 'bg-amber', text: 'text-warning' } : { bar: 'bg-error', text: 'text-error' };
  });
}
