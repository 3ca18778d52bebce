import { Component, computed, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBookmark, lucideCircleAlert, lucideListFilter, lucideLock } from '@ng-icons/lucide';
import type { Workspace } from '#shared/workspace';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { ScreenState } from '../../frame/widgets/screen-state';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { fileLabels } from '../../notebook/record/variant-origins';
import { ReviewSheet } from './review-sheet';
import { TierHeading } from './tier-heading';
import { TriageActions } from './triage-actions';
import { triageBoard } from './triage-board';
import { TriageCard } from './triage-card';
import { toTriageEntry } from './triage-entry';
import { TriageRow } from './triage-row';
import { TriageTable } from './triage-table';
import { TriageToolbar } from './triage-toolbar';

/** The triage board of a notebook: its variants by tier, as a table or as cards. */
@Component({
  selector: 'app-workspace-overview',
  imports: [NgIcon, ReviewSheet, ScreenState, TierHeading, TriageCard, TriageRow, TriageTable, TriageToolbar],
  viewProviders: [provideIcons({ lucideBookmark, lucideCircleAlert, lucideListFilter, lucideLock })],
  hostDirectives: [KeepFocus, SingleClicksDirective],
  host: { class: '@container flex h-full flex-col' },
  templateUrl: './workspace-overview.component.html',
})
export class WorkspaceOverview {
  readonly workspace = input<Workspace | null>(null);
  readonly sampleName = input('');

  protected readonly actions = inject(TriageActions);
  protected readonly layout = inject(LayoutStore);
  private readonly variants = computed(() => this.workspace()?.variants ?? []);
  protected readonly entries = computed(() => {
    const workspace = this.workspace();
    const files = workspace && fileLabels(workspace);
    const reported = new Set(workspace?.report?.variants?.map(({ variantId }) => variantId));
    return this.variants().map((variant) => ({
      ...toTriageEntry(variant, reported.has(variant.id), files?.get(variant.id)),
      holdsText: variant.isRemoved && this.actions.holdsText(variant.id),
    }));
  });
  protected readonly board = triageBoard(this.entries);
}
