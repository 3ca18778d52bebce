/*
 * Lists key and value pairs in the order given, or says that there are none. A line without a
 * value stays in the table with a fainter key, so a caller that wants it gone has to filter first.
 */
import { Component, input } from '@angular/core';
import type { DetailLine } from '../../notebook/view/detail-lines';

/**
 * Rows are tracked by index, so the same key may occur more than once.
 */
@Component({
  selector: 'app-properties-table',
  host: { class: 'block' },
  template: `
    <h2 class="px-4 pt-3 text-section">Properties</h2>
    @if (properties().length > 0) {
      <table class="list-table dense table-fixed text-xs wrap-anywhere">
        <thead>
          <tr>
            <th class="w-2/5">Key</th>
            <th>Value</th>
          </tr>
        </thead>
        <tbody>
          @for (property of properties(); track $index) {
            <tr class="align-top">
              <td [class]="property.value ? 'text-muted' : 'text-faint'">{{ property.key }}</td>
              <td>{{ property.value }}</td>
            </tr>
          }
        </tbody>
      </table>
    } @else {
      <p class="px-4 text-muted">No properties available for the current selection.</p>
    }
  `,
})
export class PropertiesTable {
  readonly properties = input.required<readonly DetailLine[]>();
}
