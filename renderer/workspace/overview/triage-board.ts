/*
 * Holds the view state of a triage board in signals and derives the counted tabs and the rows from
 * it. Setting a signal is enough to refresh both. The variants function has to read signals
 * itself, or the board will not notice new variants.
 */
import { computed, signal } from '@angular/core';
import { toggled } from '../../query/toggled';
import {
  FILTER_TABS,
  filterVariants,
  isFirstOfTier,
  sortVariants,
  type Triaged,
  type TriageFilter,
  type TriageSort,
} from './triage-list';

export type TriageBoard = ReturnType<typeof triageBoard>;

/** How a triage board shows its variants: filter, order, view, and which are expanded. */
export function triageBoard<Variant extends Triaged & { id: string }>(
  variants: () => readonly Variant[],
  priorityOf: (variant: Variant) => number = () => 0,
) {
  const activeFilter = signal<TriageFilter>('ALL');
  const sortBy = signal<TriageSort>('TIER');
  const viewMode = signal<'TABLE' | 'CARDS'>('TABLE');
  const showDeleted = signal(false);
  const expanded = signal<readonly string[]>([]);

  // Sorting must come before the rows are built, because isFirstOfTier finds a group's start by
  // comparing neighbours.
  const filtered = computed(() =>
    sortVariants(filterVariants(variants(), activeFilter(), showDeleted()), sortBy(), priorityOf),
  );
  return {
    activeFilter,
    sortBy,
    viewMode,
    showDeleted,
    filterTabs: computed(() =>
      FILTER_TABS.map((tab) => ({ ...tab, count: filterVariants(variants(), tab.id, showDeleted()).length })),
    ),
    rows: computed(() =>
      filtered().map((entry, index) => ({
        entry,
        opensGroup: sortBy() === 'TIER' && isFirstOfTier(filtered(), index),
        isExpanded: expanded().includes(entry.id),
      })),
    ),
    toggleExpand: (id: string) => expanded.update((ids) => toggled(ids, id)),
    // Unlike a toggle, this leaves a row that is already collapsed as it is.
    collapse: (id: string) => expanded.update((ids) => ids.filter((one) => one !== id)),
  };
}
