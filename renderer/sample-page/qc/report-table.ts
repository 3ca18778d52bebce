/*
 * Renders a table from configured columns and rows, looking up each cell by the column's key, so a
 * row's additional fields are not shown. Its height is limited on screen but not in print, and the
 * tabindex lets the keyboard focus it for scrolling.
 */
import { Component, input } from '@angular/core';
import type { ReportTableConfig } from '#shared/qc-report';

@Component({
  selector: 'app-report-table',
  host: { tabindex: '0', class: 'panel block max-h-96 overflow-auto print:max-h-none' },
  template: `
    <table class="list-table dense">
      <thead class="sticky top-0">
        <tr>
          @for (column of config().columns; track $index) {
            <th scope="col" [style.text-align]="column.align ?? 'left'">{{ column.label }}</th>
          }
        </tr>
      </thead>
      <tbody>
        @for (row of config().data; track $index) {
          <tr>
            @for (column of config().columns; track $index) {
              <td [style.text-align]="column.align ?? 'left'">{{ row[column.key] }}</td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class ReportTableComponent {
  readonly config = input.required<ReportTableConfig>();
}
