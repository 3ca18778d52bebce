/*
 * Draws titled axes and colored boxes for the histograms, with all places in percent so that the
 * plot follows the size of its host. It does not scale the boxes: the parent must have computed
 * them against the same `yMax` that it passes in, for here that number only makes the labels.
 * Content from the parent comes after the boxes and is placed within the same area.
 */
import { Component, computed, input } from '@angular/core';
import { TippyDirective } from '@ngneat/helipopper';

/** Its place and size are percentages of the plot. */
export interface PlotBox {
  /**
   * Left and bottom are the distances of the box's lower left corner from the axes.
   */
  left: number;
  bottom: number;
  width: number;
  height: number;
  /**
   * A CSS class, not a color value.
   */
  color: string;
  /**
   * Serves both as the tooltip and as the label for screen readers.
   */
  text: string;
}

/**
 * Five steps make six labels, as 0 has one too.
 */
const Y_STEPS = 5;

/** The axes and boxes of a histogram of carriers. What is placed inside lies over the plot. */
@Component({
  selector: 'app-carrier-plot',
  imports: [TippyDirective],
  host: { class: '@container relative block text-2xs whitespace-nowrap text-muted' },
  template: `
    <p class="absolute top-0 bottom-20 left-0 rotate-180 text-center text-xs [writing-mode:vertical-rl] @md:left-2">
      {{ yTitle() }}
    </p>
    <div class="absolute top-2 right-5 bottom-20 left-14 border-b border-l border-line-strong @md:right-10 @md:left-20">
      @for (label of yLabels(); track $index) {
        <span class="absolute right-full translate-y-1/2 pr-1.5" [style.bottom.%]="(100 * $index) / ($count - 1)">{{
          label
        }}</span>
      }
      @for (label of xLabels(); track $index) {
        <span class="absolute top-full h-1 border-l border-line-strong" [style.left.%]="(100 * $index) / ($count - 1)">
          <span class="absolute top-0 origin-left rotate-45">{{ label }}</span>
        </span>
      }
      @for (box of boxes(); track $index) {
        <div
          role="img"
          class="absolute min-h-px hover:brightness-90"
          [class]="box.color"
          [style.left.%]="box.left"
          [style.bottom.%]="box.bottom"
          [style.width.%]="box.width"
          [style.height.%]="box.height"
          [attr.aria-label]="box.text"
          [tp]="box.text"
        ></div>
      }
      <ng-content />
      <p class="absolute inset-x-0 top-full mt-12 text-center text-xs">{{ xTitle() }}</p>
    </div>
  `,
})
export class CarrierPlot {
  /**
   * Drawn in list order, so a later box covers an earlier one where they meet.
   */
  readonly boxes = input.required<readonly PlotBox[]>();
  readonly yMax = input.required<number>();
  readonly yTitle = input.required<string>();
  /** One for each tick, from the left end to the right. */
  readonly xLabels = input.required<readonly string[]>();
  readonly xTitle = input.required<string>();

  /**
   * Labels are rounded to whole carriers while their places stay evenly spaced: a top of 47 reads
   * 0, 9, 19, 28, 38, 47.
   */
  protected readonly yLabels = computed(() =>
    Array.from({ length: Y_STEPS + 1 }, (_, step) => Math.round((this.yMax() * step) / Y_STEPS)),
  );
}
