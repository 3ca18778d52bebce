/*
 * Turns a variant record into the list of its frequencies. Three values are computed from the one
 * input: the entries of the large projects, the rows of local populations, and the data set that
 * is not installed, if there is one. The template picks a display by the kind of each entry and
 * keeps the order in which `frequencyEntries` returns them.
 */
import { Component, computed, input } from '@angular/core';
import type { VariantSearchResult } from '#shared/variant-record';
import { environment } from '../../frame/boot/environment';
import { missingData } from '../missing-data';
import { NotInstalled } from '../not-installed';
import { frequencyEntries, localRows } from './frequency-rows';
import { GnomadDetails } from './gnomad-details';
import { PopulationList } from './population-list';

/** How common the variant is. */
@Component({
  selector: 'app-frequency-section',
  imports: [GnomadDetails, NotInstalled, PopulationList],
  template: `
    <h3>Frequencies</h3>
    @for (entry of entries(); track $index) {
      @switch (entry.kind) {
        @case ('row') {
          <app-population-list [rows]="[entry.row]" />
        }
        @case ('block') {
          <app-gnomad-details [block]="entry.block" />
        }
        @case ('uncovered') {
          <p class="py-0.5 text-muted">
            We have no GnomAD4 {{ entry.set }} data on this position. Probably position not covered by the project.
          </p>
        }
      }
    }
    @if (local().length > 0) {
      <h4 [class.mt-2]="entries().length > 0">Local populations</h4>
      <app-population-list [rows]="local()" />
    }
    @if (missing(); as dataSet) {
      <app-not-installed [dataSet]="dataSet">
        @if (entries().length + local().length > 0) {
          Other population frequencies are not part of this installation.
        } @else {
          Population frequencies are not part of this installation.
        }
      </app-not-installed>
    }
  `,
})
export class FrequencySectionComponent {
  readonly variant = input.required<VariantSearchResult>();

  /**
   * Entries are tracked by index in the template, so the component in a place can be reused for
   * the next variant. A child with state of its own must reset it when its input changes, as
   * `GnomadDetails` does.
   */
  protected readonly entries = computed(() => frequencyEntries(this.variant(), environment.kwt));
  protected readonly local = computed(() => localRows(this.variant()));
  /**
   * Independent of the two lists: a file may bring its own frequencies while the installed set is
   * absent. The note then says "Other population frequencies".
   */
  protected readonly missing = computed(() => missingData(this.variant(), 'frequencies'));
}
