import { Component, computed, inject, input, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBookmark, lucideLayoutGrid, lucideList, lucideListFilter, lucideLock } from '@ng-icons/lucide';
import type { Workspace } from '#shared/workspace';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { ScreenState } from '../../frame/widgets/screen-state';
import { ToolbarOverflow } from '../../frame/widgets/toolbar-overflow';
import { fileLabels } from '../../notebook/record/variant-origins';
import { toggled } from '../../query/toggled';
import { TierHeading } from './tier-heading';
import { TriageActions } from './triage-actions';
import { TriageCard } from './triage-card';
import { toTriageEntry } from './triage-entry';
import {
  FILTER_TABS,
  filterVariants,
  isFirstOfTier,
  sortVariants,
  type TriageFilter,
  type TriageSort,
} from './triage-list';
import { type TriageRow, TriageTable } from './triage-table';

/** The triage board of a notebook: its variants by tier, as a table or as cards. */
@Component({
  selector: 'app-workspace-overview',
  imports: [NgIcon, ScreenState, TierHeading, ToolbarOverflow, TriageCard, TriageTable],
  viewProviders: [provideIcons({ lucideBookmark, lucideLayoutGrid, lucideList, lucideListFilter, lucideLock })],
  hostDirectives: [SingleClicksDirective],
  host: { class: '@container flex h-full flex-col' },
  templateUrl: './workspace-overview.component.html',
})
export class WorkspaceOverview {
  readonly workspace = input<Workspace | null>(null);
  readonly sampleName = input('');

  protected readonly actions = inject(TriageActions);
  protected readonly sortKeys = [
    { key: 'TIER', label: 'Tier' },
    { key: 'PRIORITY', label: 'Priority' },
    { key: 'GENE', label: 'Gene' },
  ] as const;
  protected readonly viewModes = [
    { mode: 'TABLE', label: 'Table view', icon: 'lucideList' },
    { mode: 'CARDS', label: 'Card view', icon: 'lucideLayoutGrid' },
  ] as const;

  protected readonly activeFilter = signal<TriageFilter>('ALL');
  protected readonly sortBy = signal<TriageSort>('TIER');
  protected readonly viewMode = signal<'TABLE' | 'CARDS'>('TABLE');
  protected readonly showDeleted = signal(false);
  private readonly expandedVariants = signal<readonly string[]>([]);

  protected readonly variants = computed(() => this.workspace()?.variants ?? []);
  protected readonly filterTabs = computed(() =>
    FILTER_TABS.map((tab) => ({ ...tab, count: filterVariants(this.variants(), tab.id, this.showDeleted()).length })),
  );
  private readonly filteredVariants = computed(() =>
    sortVariants(filterVariants(this.variants(), this.activeFilter(), this.showDeleted()), this.sortBy()),
  );
  private readonly entries = computed(() => {
    const workspace = this.workspace();
    const files = workspace && fileLabels(workspace);
    const reported = new Set(workspace?.report?.variants?.map(({ variantId }) => variantId));
    return this.filteredVariants().map((variant) =>
      toTriageEntry(variant, reported.has(variant.id), files?.get(variant.id)),
    );
  });
  protected readonly rows = computed(() =>
    this.entries().map((entry, index): TriageRow => ({
      entry,
      opensGroup: this.sortBy() === 'TIER' && isFirstOfTier(this.filteredVariants(), index),
      isExpanded: this.expandedVariants().includes(entry.id),
    })),
  );

  protected toggleExpand(variantId: string): void {
    this.expandedVariants.update((ids) => toggled(ids, variantId));
  }
}
