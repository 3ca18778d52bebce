import { Component, computed, input } from '@angular/core';
import type { HistogramBucket } from '#shared/local-import';

@Component({
  selector: 'app-vcf-histogram',
  host: { class: 'flex gap-1.5', role: 'list' },
  template: `
    @for (column of columns(); track $index) {
      <div role="listitem" class="group min-w-0 flex-1 text-center text-2xs">
        <div class="mt-5 flex h-44 items-end border-b">
          <div
            class="relative min-h-0.5 w-full rounded-t-xs bg-primary/70 group-hover:bg-primary"
            [style.height.%]="column.height"
          >
            <span class="absolute -inset-x-2 bottom-full font-medium opacity-0 group-hover:opacity-100">
              {{ column.pct.toFixed(0) }}%
            </span>
          </div>
        </div>
        <div class="mt-1 wrap-break-word text-muted">{{ column.label }}</div>
      </div>
    }
  `,
})
export class VcfHistogram {
  readonly buckets = input.required<readonly HistogramBucket[]>();

  protected readonly columns = computed(() => {
    const total = this.buckets().reduce((sum, { count }) => sum + count, 0);
    const shares = this.buckets().map(({ label, count }) => ({ label, pct: total ? (count / total) * 100 : 0 }));
    const tallest = Math.max(1, ...shares.map(({ pct }) => pct));
    return shares.map((share) => ({ ...share, height: (share.pct / tallest) * 100 }));
  });
}
