/*
 * Shows the variants that samples have at one position. Each entry of the data becomes one block,
 * which holds the entry itself, its effect text, its counts in display order and two totals. The
 * blocks are worked out anew only when the data change.
 */
import { Component, computed, input, output } from '@angular/core';
import type { SamplesPositionSummary } from '#shared/region-data';
import { Mark } from '../../../frame/genetics/mark';
import { countEmphasis, foundEntries, samplesEffectText } from './popup-texts';
import { PositionCard, type ScreenPoint } from './position-card';
import { VariantLink } from './variant-link';

@Component({
  selector: 'app-samples-variants-popup',
  imports: [Mark, PositionCard, VariantLink],
  templateUrl: './samples-variants-popup.component.html',
})
export class SamplesVariantsPopup {
  readonly samplesData = input.required<SamplesPositionSummary>();
  readonly position = input<ScreenPoint>();
  readonly closeOutput = output();

  /**
   * Both lists run het before hom and passing before filtered. With passing counts of 2 and 1 for
   * Pop and 3 and 0 for Oth, `passing` is 6.
   */
  protected readonly blocks = computed(() =>
    this.samplesData().entries.map((entry) => ({
      entry,
      effect: samplesEffectText(entry),
      reference: [entry.hetPopPass, entry.homPopPass, entry.hetPopFilt, entry.homPopFilt],
      other: [entry.hetOthPass, entry.homOthPass, entry.hetOthFilt, entry.homOthFilt],
      passing: entry.hetPopPass + entry.homPopPass + entry.hetOthPass + entry.homOthPass,
      filtered: entry.hetPopFilt + entry.homPopFilt + entry.hetOthFilt + entry.homOthFilt,
    })),
  );
  /**
   * A template reaches only members of its class, so the two imported functions are held as
   * fields.
   */
  protected readonly foundEntries = foundEntries;
  protected readonly emphasis = countEmphasis;
}
