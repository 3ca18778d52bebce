/*
 * Offers the sample sources to its template and remembers which of them are open. The open ones
 * are kept as a list of names in a signal: toggleSubpopulations replaces the list, and whatever
 * has read isExpanded is refreshed through it.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideExternalLink, lucideInfo } from '@ng-icons/lucide';
import { TippyDirective } from '@ngneat/helipopper';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';
import { toggled } from '../../../query/toggled';
import { FrequencyLine } from './frequency-line';
import { maleSamples, POPULATION_DATA } from './population-frequencies';

/** How often one variant was seen in five population databases. */
@Component({
  selector: 'app-variant-population-frequencies',
  imports: [FrequencyLine, NgIcon, Notice, Section, TippyDirective],
  viewProviders: [provideIcons({ lucideChevronDown, lucideExternalLink, lucideInfo })],
  host: { class: 'mx-auto flex w-full max-w-4xl flex-col gap-4' },
  templateUrl: './variant-population-frequencies.component.html',
})
export class VariantPopulationFrequenciesComponent {
  protected readonly populationData = signal(POPULATION_DATA);
  /**
   * Names serve as keys, so two sources with one name would open and close together. It starts
   * empty, with everything closed.
   */
  private readonly expandedSources = signal<readonly string[]>([]);
  /**
   * A template reaches the members of its class, not imported functions, hence this field.
   */
  protected readonly maleSamples = maleSamples;

  protected isExpanded(name: string): boolean {
    return this.expandedSources().includes(name);
  }

  protected toggleSubpopulations(name: string): void {
    this.expandedSources.update((open) => toggled(open, name));
  }
}
