/*
 * Narrows the given visits by the typed term and then groups the remainder by age for the
 * template. Both steps are computed signals, so a new list or another term passes through filter
 * and grouping in turn.
 */
import { Component, computed, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideHistory, lucideSearch } from '@ng-icons/lucide';
import type { VariantVisit } from '#shared/api/visits';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { Mark } from '../../frame/genetics/mark';
import { ScreenState } from '../../frame/widgets/screen-state';
import { filterVisits, groupVisits, visitedVariantText } from './visit-groups';

/** Visited variants by age, with a filter above them. */
@Component({
  selector: 'app-visit-list',
  imports: [AppDatePipe, Mark, NgIcon, RouterLink, ScreenState],
  viewProviders: [provideIcons({ lucideHistory, lucideSearch })],
  host: { class: 'panel @container block overflow-clip' },
  templateUrl: './visit-list.component.html',
})
export class VisitList {
  readonly visits = input.required<VariantVisit[]>();

  protected readonly searchTerm = signal('');
  /**
   * The second search runs only when the first finds nothing: "chr17-5-C-T" is tried again as
   * "17-5-C-T". The prefix goes only if word characters and a hyphen follow, so "chr17" alone
   * stays as typed.
   */
  protected readonly filteredVisits = computed(() => {
    const found = filterVisits(this.visits(), this.searchTerm());
    // Visits name their chromosome "1", while people write a variant as the placeholder does: "chr1-123-A-T".
    return found.length ? found : filterVisits(this.visits(), this.searchTerm().replace(/^\s*chr(?=\w+-)/i, ''));
  });
  /**
   * The clock is no signal, so the ages are worked out afresh only when the filtered visits
   * change.
   */
  protected readonly groupedVisits = computed(() => groupVisits(this.filteredVisits(), Date.now()));
  protected readonly variantText = visitedVariantText;
}
