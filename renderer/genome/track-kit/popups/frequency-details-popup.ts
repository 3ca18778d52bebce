/*
 * Shows a card with the allele frequencies at a position, in one block per variant with a line for
 * each source. `groups` gathers the flat list of entries by variant, and the template words each
 * block with the functions exposed as fields. The summary counts entries and not blocks, so three
 * entries of two variants read as 3 entries above two blocks. Closing is passed on to the owner.
 */
import { Component, computed, input, output } from '@angular/core';
import type { FrequencyPositionSummary } from '#shared/region-data';
import { Mark } from '../../../frame/genetics/mark';
import { foundEntries, frequencyBadge, frequencyEffectText, groupByVariant } from './popup-texts';
import { PositionCard, type ScreenPoint } from './position-card';
import { VariantLink } from './variant-link';

@Component({
  selector: 'app-frequency-details-popup',
  imports: [Mark, PositionCard, VariantLink],
  template: `
    <app-position-card
      class="w-80 border-info"
      heading="Frequency Details"
      [summary]="foundEntries(frequencyData().entries.length)"
      [note]="frequencyData().note"
      [position]="position()"
      (closed)="closeOutput.emit()"
    >
      @for (group of groups(); track $index) {
        @let variant = group.variant;
        <li>
          <app-popup-variant-link [variant]="variant" />
          @if (variant.effect) {
            <p class="w-fit rounded-selector border px-1.5 py-0.5 text-muted">{{ effectText(variant) }}</p>
          }
          @for (entry of group.sources; track $index) {
            @let badge = badgeOf(entry.alleleFrequency);
            <p class="flex items-center justify-between gap-2">
              {{ entry.source }}: <span class="tag" [class]="badge.tone">{{ badge.text }}</span>
            </p>
          }
          @if (variant.geneSymbol) {
            <p><span class="text-muted">Gene: </span><app-mark kind="gene" [value]="variant.geneSymbol" /></p>
          }
          @if (variant.transcript) {
            <p><span class="text-muted">Transcript: </span><span class="font-mono">{{ variant.transcript }}</span></p>
          }
        </li>
      }
    </app-position-card>
  `,
})
export class FrequencyDetailsPopup {
  readonly frequencyData = input.required<FrequencyPositionSummary>();
  readonly position = input<ScreenPoint>();
  readonly closeOutput = output();

  /**
   * The template takes effect, gene and transcript from the first entry of a group, so the order
   * of the entries decides which of these details are shown.
   */
  protected readonly groups = computed(() => groupByVariant(this.frequencyData().entries));
  protected readonly foundEntries = foundEntries;
  protected readonly effectText = frequencyEffectText;
  protected readonly badgeOf = frequencyBadge;
}
