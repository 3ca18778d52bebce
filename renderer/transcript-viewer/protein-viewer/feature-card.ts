/*
 * Shows the details of one feature of the protein viewer in a small popup. The `type` of the given
 * feature picks the template's branch and also narrows its `data`, so a new kind needs both a
 * member in the union and a case in the template. The card holds no state beyond its input.
 */
import { Component, input } from '@angular/core';
import type { ProteinViewerData } from '#shared/transcript-structure';
import { frequencyColor, inkOf } from './protein-colors';
import { categoryOf, type Domain, type FrequencyInterval, type PathogenicityEvent } from './protein-marks';

/**
 * Pathogenicity carries a list because several events can share one mark. The heading takes its
 * position and colour from the first, so the events should be of one base and one category, as
 * pathogenicityMarks groups them.
 */
export type ProteinFeature =
  | { type: 'Domain'; data: Domain }
  | { type: 'Conservation'; data: ProteinViewerData['conservation'][number] }
  | { type: 'Pathogenicity'; data: readonly PathogenicityEvent[] }
  | { type: 'Frequency'; data: FrequencyInterval };

/**
 * Writes small frequencies out in full instead of with an exponent: 0.00000012 stays as it is,
 * where plain conversion to a string gives 1.2e-7.
 */
const DECIMAL = new Intl.NumberFormat('en', { maximumSignificantDigits: 6, useGrouping: false });

@Component({
  selector: 'app-feature-card',
  host: { class: 'popup block w-72 max-w-full space-y-1 p-3 wrap-anywhere' },
  template: `
    @let shown = feature();
    @switch (shown.type) {
      @case ('Domain') {
        <h4 class="text-section" [style.color]="inkOf(shown.data.color)">{{ shown.data.name }}</h4>
        <p><span class="text-muted">AA Position:</span> {{ shown.data.start }} - {{ shown.data.end }}</p>
        <p>{{ shown.data.description }}</p>
      }
      @case ('Conservation') {
        <h4 class="text-section">Conservation</h4>
        <p><span class="text-muted">Score:</span> {{ shown.data.score.toFixed(3) }}</p>
      }
      @case ('Pathogenicity') {
        <h4 class="text-section" [style.color]="categoryOf(shown.data[0]).color">
          {{ shown.data.length }} Pathogenicity Event(s) at {{ shown.data[0]?.ntPos }} bp
        </h4>
      }
      @case ('Frequency') {
        <h4 class="text-section" [style.color]="inkOf(frequencyColor(shown.data.source))">Variant Frequency</h4>
        <p><span class="text-muted">Position:</span> {{ shown.data.ntStart }} - {{ shown.data.ntEnd }} bp</p>
        <p><span class="text-muted">Frequency:</span> {{ decimal.format(shown.data.frequency) }}</p>
        <p><span class="text-muted">Source:</span> {{ shown.data.source }}</p>
      }
    }
  `,
})
export class FeatureCard {
  readonly feature = input.required<ProteinFeature>();

  /**
   * The template reaches only members of the class, so the imported helpers are repeated here.
   */
  protected readonly decimal = DECIMAL;
  protected readonly inkOf = inkOf;
  protected readonly categoryOf = categoryOf;
  protected readonly frequencyColor = frequencyColor;
}
