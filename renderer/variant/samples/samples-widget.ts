/*
 * Holds what the user picks among the carriers and leaves the lookups to its parent. The first
 * result is turned into sets and tables, `currentShownType` chooses the set to show, and a second
 * variant leaves through an output, to come back as `samplesTwoVariants`.
 */
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import type { SamplesByTwoVariantsResult, SamplesByVariantResult } from '#shared/api/carriers';
import type { VariantPosition } from '#shared/variant-record';
import { type CarrierSetType, carrierSets, parsePosition } from './carrier-sets';
import { SamplesListComponent } from './samples-list';

/** The carriers of a variant, or of two, counted and listed. */
@Component({
  selector: 'app-samples-widget',
  imports: [SamplesListComponent],
  host: { class: 'block' },
  templateUrl: './samples-widget.component.html',
})
export class SamplesWidgetComponent {
  readonly samples = input.required<SamplesByVariantResult>();
  readonly samplesTwoVariants = input<SamplesByTwoVariantsResult>();
  readonly locus = input.required<string>();
  readonly secondVariantFilter = output<VariantPosition>();
  readonly clearFilter = output();

  /** Without a reference population its lists would say "empty" while there are carriers. */
  protected readonly currentShownType = linkedSignal({
    // This makes a new object whenever one of the three inputs changes, so the user's choice falls
    // back to the default then, also when the result for two variants comes or goes.
    source: () => ({ samples: this.samples(), two: this.samplesTwoVariants(), locus: this.locus() }),
    computation: ({ samples }): CarrierSetType => (samples.withoutReference ? 'allHQandLQ' : 'populationHQ'),
  });
  protected readonly sets = computed(() => carrierSets(this.samples()));
  protected readonly shownSet = computed(() => this.sets().find(({ type }) => type === this.currentShownType()));
  protected readonly tables = computed(() => {
    const found = this.samples();
    return [
      { heading: 'Reference stats', hq: [found.popHomHq, found.popHetHq], lq: [found.popHomLq, found.popHetLq] },
      { heading: 'Non Reference stats', hq: [found.othHomHq, found.othHetHq], lq: [found.othHomLq, found.othHetLq] },
    ];
  });

  protected applyFilter(text: string): void {
    const position = parsePosition(text);
    // Text without a readable variant emits nothing, so a second variant that is already set stays
    // in force.
    if (position) this.secondVariantFilter.emit(position);
  }
}
