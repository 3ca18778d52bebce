/*
 * Draws one row for each chromosome, with its name, a bar and its count. Bars are scaled against
 * the longest one, which therefore fills the column.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { Mark } from '../../../frame/genetics/mark';

@Component({
  selector: 'app-vcf-chromosome-bars',
  imports: [DecimalPipe, Mark],
  host: { class: 'grid grid-cols-[auto_1fr_auto] items-center gap-x-3 gap-y-1 overflow-auto text-xs' },
  template: `
    @for (chromosome of chromosomes(); track $index) {
      <app-mark kind="locus" class="max-w-28 truncate" [title]="chromosome.name" [value]="chromosome.name" />
      <span
        class="h-2 min-w-px rounded-xs bg-bar"
        [style.width.%]="((chromosome.percent ?? chromosome.count) / longest()) * 100"
      ></span>
      <span class="text-right text-muted">{{ chromosome.count | number }}</span>
    }
  `,
})
export class VcfChromosomeBars {
  /** A bar is as long as the percentage says, or else the count. */
  readonly chromosomes = input.required<readonly { name: string; count: number; percent?: number }[]>();

  /**
   * Must use the same measure as the bar widths in the template, or a bar could pass 100%. Counts
   * of 50 and 200 give widths of 25% and 100%. Starting from 1 keeps the divisor above zero for an
   * empty list or when all values are 0.
   */
  protected readonly longest = computed(() =>
    this.chromosomes().reduce((longest, { count, percent }) => Math.max(longest, percent ?? count), 1),
  );
}
