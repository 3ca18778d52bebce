/*
 * Shows a checkbox for each feature type of the protein and passes a change on to ProteinFeatures,
 * which holds what is hidden. The dialog keeps no state of its own, so the choice outlasts it for
 * as long as that service lives.
 */
import { Component, inject, output } from '@angular/core';
import { ProteinFeatures } from './protein-features';

@Component({
  selector: 'app-feature-filter',
  host: { role: 'dialog', class: 'popup block w-64 p-3 text-xs', 'aria-label': 'UniProt track filter' },
  template: `
    <header class="mb-1 flex items-center justify-between">
      <h3 class="text-section">UniProt track filter</h3>
      <button type="button" class="icon-button text-base" aria-label="Close" (click)="closed.emit()">×</button>
    </header>
    <ul class="max-h-72 overflow-y-auto">
      @for (type of features.types(); track type) {
        <li>
          <label class="flex cursor-pointer items-center gap-2 py-0.5 wrap-anywhere">
            <input
              type="checkbox"
              class="checkbox checkbox-xs"
              [checked]="features.isTypeVisible(type)"
              (change)="features.toggleType(type)"
            />
            {{ type }}
          </label>
        </li>
      } @empty {
        <li class="text-muted italic">No features available</li>
      }
    </ul>
  `,
})
export class FeatureFilter {
  protected readonly features = inject(ProteinFeatures);

  /**
   * Only tells the host that the close button was pressed; the host has to take the dialog away.
   */
  readonly closed = output();
}
