/*
 * Shows the details below a clicked row: the general ones, then the samples that carry the
 * variant, homozygous and heterozygous, each linked to its own page. The row comes in as an input,
 * and the groups of samples are computed from it, so another row replaces both. No request is made
 * here, as the samples came with the variant.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { isRecord } from '#shared/json';
import type { LooseRow } from '../../table/in-memory/row-matching';
import { MinimalRowDetails } from '../pages/minimal-row-details';

/**
 * Cells of a loose row have no known type. Anything but an array counts as no samples, and items
 * that are not records are dropped, so the template can read id and name by key.
 */
const recordsIn = (cell: unknown) => (Array.isArray(cell) ? cell.filter(isRecord) : []);

@Component({
  selector: 'app-variant-by-region-variant-details',
  imports: [MinimalRowDetails, RouterLink],
  host: { class: 'block max-w-2xl' },
  template: `
    <app-minimal-row-details [data]="data()" />
    <p class="text-muted">And more details to come...</p>
    <div class="mt-2 grid grid-cols-4 gap-4">
      @for (group of groups(); track group.heading) {
        <div>
          <h3 class="font-medium">{{ group.heading }}</h3>
          @for (sample of group.samples; track $index) {
            <p>
              <a
                class="link link-primary link-hover wrap-anywhere"
                [routerLink]="['/sample', sample['id'], 'details']"
                >{{ sample['name'] }}</a
              >
            </p>
          } @empty {
            <p class="text-faint">{{ group.none }}</p>
          }
        </div>
      }
      <h3 class="text-faint">--</h3>
      <h3 class="text-faint">--</h3>
    </div>
  `,
})
export class VariantByRegionVariantDetails {
  readonly data = input.required<LooseRow>();
  /** The table hands these two to all row details. */
  readonly bam = input<string>();
  readonly sampleId = input<string>();

  /**
   * Both groups are there even when empty, so that the template can say that there are none.
   */
  protected readonly groups = computed(() => [
    { heading: 'Hom samples', none: 'no hom samples', samples: recordsIn(this.data()['myHomSamples']) },
    { heading: 'Het samples', none: 'no het samples', samples: recordsIn(this.data()['myHetSamples']) },
  ]);
}
