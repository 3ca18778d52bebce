/*
 * Edits the CDS part of a coverage filter that the parent owns. Both controls send their change
 * through `change`, which merges it into the two-way `filter` model; an empty percentage becomes
 * null, which sets no limit, while 0 is a limit of its own.
 */
import { Component, computed, model, untracked } from '@angular/core';
import type { CoverageFilter } from './coverage-rows';

/** Keeps the transcripts whose coding sequence is covered to at least, or at most, so many percent. */
@Component({
  selector: 'app-cds-filter',
  host: { class: 'grid gap-1', role: 'group', 'aria-label': 'Filter by CDS Coverage' },
  template: `
    <span class="font-medium">Filter by CDS Coverage</span>
    <div class="flex gap-1">
      <select
        #operator
        class="select w-16 shrink-0"
        aria-label="Comparison"
        (change)="change({ operator: operator.value === '<=' ? '<=' : '>=' })"
      >
        <option value=">=">≥</option>
        <option value="<=" [selected]="filter().operator === '<='">≤</option>
      </select>
      <!-- Its value is set once: written back at every key, "9." would lose its point. -->
      <input
        #percent
        type="number"
        step="any"
        class="input w-full min-w-0"
        placeholder="%"
        aria-label="CDS coverage in percent"
        [value]="firstPercent()"
        (input)="change({ cdsPercent: percent.value === '' ? null : +percent.value })"
      />
    </div>
  `,
})
export class CdsFilter {
  readonly filter = model.required<CoverageFilter>();

  /**
   * Read untracked, the filter is no dependency, so this keeps the value of its first reading,
   * taken by the template once the required input is set.
   */
  protected readonly firstPercent = computed(() => untracked(this.filter).cdsPercent);

  protected change(change: Partial<CoverageFilter>): void {
    // Setting the percentage to 95 keeps the operator, the text and the panel. The new object
    // makes the signal notify its readers.
    this.filter.update((filter) => ({ ...filter, ...change }));
  }
}
