/*
 * Lays out the details of one rule as a definition list in which each part appears only when the
 * rule has it. Description and message are left out when empty, whereas the raw value is compared
 * with an empty string, so that a value of 0 still shows. Table and chart go to their own
 * components, and the free-form details pass through the keyvalue pipe, which sorts them by key
 * and gives null when there are none.
 */
import { KeyValuePipe } from '@angular/common';
import { Component, input } from '@angular/core';
import type { QcRule } from '#shared/qc-report';
import { formatDetailValue } from './qc-rules';
import { ReportChartComponent } from './report-chart';
import { ReportTableComponent } from './report-table';

/** All that an expanded rule has to tell. */
@Component({
  selector: 'app-qc-rule-content',
  imports: [KeyValuePipe, ReportChartComponent, ReportTableComponent],
  host: { class: 'block wrap-anywhere' },
  template: `
    <dl class="*:[dt]:mb-1 *:[dt]:text-label *:[dt]:text-muted *:[dt]:not-first:mt-3">
      @if (rule().description; as description) {
        <dt>Description</dt>
        <dd class="max-w-3xl">{{ description }}</dd>
      }
      @if (rule().message; as message) {
        <dt>Full Message</dt>
        <dd class="max-w-3xl">{{ message }}</dd>
      }
      @if ((rule().value ?? '') !== '') {
        <dt>Raw value</dt>
        <dd class="font-mono text-xs">{{ rule().value }}</dd>
      }
      @if (rule().table; as table) {
        <dt>{{ table.title || 'Data Table' }}</dt>
        <dd class="wrap-normal"><app-report-table [config]="table" /></dd>
      }
      @if (rule().chart; as chart) {
        <dt>{{ chart.title || 'Chart' }}</dt>
        <dd><app-report-chart [config]="chart" /></dd>
      }
      @let details = rule().details | keyvalue;
      @if (details?.length) {
        <dt>Details</dt>
        @for (detail of details; track detail.key) {
          <dd class="flex gap-3">
            <span class="w-1/3 max-w-56 shrink-0 truncate text-muted" [title]="detail.key">{{ detail.key }}</span>
            <span class="font-mono text-xs leading-5">{{ formatDetailValue(detail.value) }}</span>
          </dd>
        }
      }
    </dl>
  `,
})
export class QcRuleContent {
  /**
   * The whole template reads this one signal, so a new rule object from the parent redraws the
   * open content in place.
   */
  readonly rule = input.required<QcRule>();

  protected readonly formatDetailValue = formatDetailValue;
}
