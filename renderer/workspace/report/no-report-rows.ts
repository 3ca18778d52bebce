import { Component, inject } from '@angular/core';
import { LayoutStore } from '../../notebook/layout/layout-store';

@Component({
  selector: 'app-no-report-rows',
  host: { class: 'block py-8 text-center' },
  template: `
    <p class="font-medium">No variants selected in workspace.</p>
    <p class="text-muted">
      Go to the
      <button type="button" class="link link-primary" (click)="layoutStore.openOverviewTab()">workspace</button>
      to add variants.
    </p>
  `,
})
export class NoReportRows {
  protected readonly layoutStore = inject(LayoutStore);
}
