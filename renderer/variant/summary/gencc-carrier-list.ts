/*
 * Flattens genes and their entries into one list with an item per entry, in the order received, so
 * a gene with three entries gives three items and the gene itself is not named.
 */
import { Component, input } from '@angular/core';
import type { GenccGene } from '#shared/variant-record';

/** The diseases that GenCC's members tie to genes, as they come. */
@Component({
  selector: 'app-gencc-carrier-list',
  host: { class: 'block' },
  template: `
    <ul class="space-y-1">
      @for (carrier of carriers(); track $index) {
        @for (entry of carrier.entries; track $index) {
          <li>
            <p class="font-semibold">{{ entry.diseaseTitle }}</p>
            <p class="dotted-line text-xs text-muted">
              <span>Inheritance: {{ entry.inheritanceModes?.join(', ') }}</span>
              <span>Classification: {{ entry.classificationTitles?.join(', ') }}</span>
              @if (entry.submitterTitle) {
                <span>Submitted by: {{ entry.submitterTitle }}</span>
              }
            </p>
          </li>
        }
      } @empty {
        <li class="text-faint">No gene-disease associations found</li>
      }
    </ul>
  `,
})
export class GenccCarrierListComponent {
  /**
   * May stay unbound: the loop treats undefined like an empty list and shows the text for no
   * associations.
   */
  readonly carriers = input<readonly GenccGene[]>();
}
