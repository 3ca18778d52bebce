/*
 * Draws the body of one rule as up to five independent blocks: description, gauge, details, table
 * and chart. The gauge is built from plain elements placed by percentages, while a table or chart
 * goes whole to its own component. The `keyvalue` pipe sorts details by key, so the order in which
 * a rule lists them is lost: Threshold, Highest Method, Methods Scanned becomes Highest Method,
 * Methods Scanned, Threshold. It gives null for missing details, hence the `?.` before `length`.
 */
import { KeyValuePipe } from '@angular/common';
import { Component, input } from '@angular/core';
import type { QcRule } from '#shared/qc-report';
import { gaugePosition } from '../../../sample-page/qc/qc-drawings';
import { formatDetailValue } from '../../../sample-page/qc/qc-rules';
import { ReportChartComponent } from '../../../sample-page/qc/report-chart';
import { ReportTableComponent } from '../../../sample-page/qc/report-table';

/** What an expanded rule tells, each block only where the rule has its data. */
@Component({
  selector: 'app-qc-mockup-rule-details',
  imports: [KeyValuePipe, ReportChartComponent, ReportTableComponent],
  host: { class: 'flex flex-col gap-4 wrap-anywhere *:[section]:min-w-0' },
  template: `
    @if (rule().description; as description) {
      <section>
        <h4 class="mb-1 eyebrow">Description</h4>
        <p>{{ description }}</p>
      </section>
    }
    @if (rule().gauge; as gauge) {
      <section class="max-w-md [print-color-adjust:exact]">
        <h4 class="mb-1 eyebrow">{{ gauge.title }}</h4>
        <div class="flex justify-between font-mono text-xs text-muted">
          <span>{{ gauge.min }} {{ gauge.unit }}</span><span>{{ gauge.max }} {{ gauge.unit }}</span>
        </div>
        <div class="relative my-1 h-2">
          <div class="absolute inset-0 overflow-clip rounded-full bg-base-300">
            @for (segment of gauge.segments; track $index) {
              @let start = position(segment.start, gauge);
              <div
                class="absolute inset-y-0"
                [style.left.%]="start"
                [style.width.%]="position(segment.end, gauge) - start"
                [style.background-color]="segment.color"
              ></div>
            }
          </div>
          <div
            class="absolute -inset-y-1 w-1 -translate-x-1/2 rounded-full bg-base-content ring-1 ring-base-100"
            [style.left.%]="position(gauge.value, gauge)"
          ></div>
        </div>
        <div class="relative h-6 text-2xs text-muted">
          @for (marker of gauge.markers; track $index) {
            <div
              class="absolute flex -translate-x-1/2 flex-col items-center whitespace-nowrap"
              [style.left.%]="position(marker.value, gauge)"
            >
              <span class="h-1.5 border-l border-line-strong"></span>{{ marker.label || marker.value }}
            </div>
          }
        </div>
      </section>
    }
    @let details = rule().details | keyvalue;
    @if (details?.length) {
      <section>
        <h4 class="mb-1 eyebrow">Extended Details</h4>
        <dl class="grid gap-x-6 gap-y-1 rounded-field border bg-base-100 px-3 py-2 md:grid-cols-2">
          @for (detail of details; track detail.key) {
            <div class="flex gap-3">
              <dt class="w-1/3 shrink-0 truncate text-muted" [title]="detail.key">{{ detail.key }}</dt>
              <dd class="min-w-0 font-mono text-xs leading-5">{{ formatDetailValue(detail.value) }}</dd>
            </div>
          }
        </dl>
      </section>
    }
    @if (rule().table; as table) {
      <section>
        <h4 class="mb-1 eyebrow">{{ table.title || 'Data Table' }}</h4>
        <app-report-table class="wrap-normal" [config]="table" />
      </section>
    }
    @if (rule().chart; as chart) {
      <section class="break-inside-avoid">
        <h4 class="mb-1 eyebrow">{{ chart.title || 'Chart' }}</h4>
        <app-report-chart [config]="chart" />
      </section>
    }
  `,
})
export class QcRuleDetails {
  /**
   * The parent must bind this, as a required input throws when read without a value. A details
   * object with no entries draws no block, but a table or chart that is present draws its heading
   * whatever it contains.
   */
  readonly rule = input.required<QcRule>();

  /**
   * The template uses the result as a percentage of the bar's width. A segment's width is the
   * difference between its two positions, so a start at 40 and an end at 70 make it 30% wide. The
   * value's pointer and the markers use the same function and are shifted left by half their own
   * width, which centres them on their position and keeps them in line with the segments.
   */
  protected readonly position = gaugePosition;
  /**
   * Details mix numbers such as 145 with strings such as 'v2.4.1', so each value passes through
   * this before it is shown.
   */
  protected readonly formatDetailValue = formatDetailValue;
}
