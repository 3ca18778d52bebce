/*
 * Links a variant to its page, always under the hg38 address, and cuts a long id short on screen.
 */
import { Component, computed, input } from '@angular/core';
import type { GenomicVariant } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';
import { InternalLink } from '../../../notebook/layout/internal-link';

@Component({
  selector: 'app-popup-variant-link',
  imports: [InternalLink],
  host: { class: 'block min-w-0 truncate font-mono font-medium text-primary' },
  template: `<a class="link-hover link" [title]="id()" [appInternalLink]="['/variant/hg38', id()]">{{ id() }}</a>`,
})
export class VariantLink {
  readonly variant = input.required<GenomicVariant>();

  /**
   * The shown text, the tooltip and the address share this one id, so they cannot differ.
   */
  protected readonly id = computed(() => variantText(this.variant()));
}
