/*
 * Takes the place of the report's rows when there are none, with a link to the overview tab that
 * is left out in print.
 */
import { Component, inject, input } from '@angular/core';
import { LayoutStore } from '../../notebook/layout/layout-store';

@Component({
  selector: 'app-no-report-rows',
  host: { class: 'block py-8 text-center' },
  template: `
    <p class="font-medium">No variants selected in workspace.</p>
    <p class="text-muted print:hidden">
      Go to the
      <button type="button" class="link link-primary" (click)="layoutStore.openOverviewTab()">workspace</button>
      to add variants.
    </p>
    @if (unreported()) {
      <p class="mt-2">{{ unreported() }}</p>
    }
  `,
})
export class NoReportRows {
  /**
   * Further text below the hint; an empty one leaves the paragraph out.
   */
  readonly unreported = input.required<string>();

  protected readonly layoutStore = inject(LayoutStore);
}
