/*
 * Draws a value on a horizontal scale, with coloured segments, ticks and a pointer that carries
 * the text. `gaugeDrawing` computes all positions as percentages, so the drawing fits any width
 * without measuring it.
 */
import { Component, computed, input } from '@angular/core';
import type { LinearGaugeConfig } from '#shared/qc-report';
import { gaugeDrawing } from './qc-drawings';

/**
 * A percentage in the group's `translateX` refers to the width of the svg, not of the group, so a
 * pointer at 25 stands exactly where a tick at 25 does. Being a CSS transform, it can glide to a
 * new value.
 */
@Component({
  selector: 'app-linear-gauge',
  // At either end half of the pointer's box stands outside the scale.
  host: { class: 'block px-6' },
  template: `
    @let gauge = drawing();
    <svg role="img" class="h-12 w-full overflow-visible" text-anchor="middle" [attr.aria-label]="gauge.text">
      <rect y="26" width="100%" height="6" rx="3" class="fill-base-300" />
      @for (segment of gauge.segments; track $index) {
        <rect
          y="26"
          height="6"
          opacity="0.8"
          [attr.x]="segment.x + '%'"
          [attr.width]="segment.width + '%'"
          [class]="segment.fill"
        />
      }
      @for (tick of gauge.ticks; track $index) {
        <line y1="23" y2="35" class="stroke-line-strong" [attr.x1]="tick.x + '%'" [attr.x2]="tick.x + '%'" />
        <text y="46" class="fill-muted text-[10px]" [attr.x]="tick.x + '%'">{{ tick.label }}</text>
      }
      <g
        class="fill-neutral transition-transform duration-300 ease-out"
        [style.transform]="'translateX(' + gauge.pointer + '%)'"
      >
        <rect x="-24" width="48" height="20" rx="4" />
        <path d="M-5 19.5h10l-5 6z" />
        <text y="14" class="fill-white text-[10px] font-bold">{{ gauge.text }}</text>
      </g>
    </svg>
  `,
})
export class LinearGaugeComponent {
  readonly config = input.required<LinearGaugeConfig>();

  protected readonly drawing = computed(() => gaugeDrawing(this.config()));
}
