import { ApplicationRef, Component, computed, inject, input, signal } from '@angular/core';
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

/** Their code comes with the page's, although most are drawn later: a row that failed to load would hide its variant. */
const VARIANT_PARTS = [ReviewSheet, TriageCard, TriageRow];

/** More than fit a window. */
const DRAWN_AT_ONCE = 40;

/**
 * The triage board of a notebook: its variants by tier, as a table or as cards. A notebook can hold thousands, and each
 * is some fifty elements: until it comes near the window, a variant is its text alone, which the browser's search finds.
 */
@Component({
  selector: 'app-workspace-overview',
  imports: [NgIcon, ScreenState, TierHeading, TriageTable, TriageToolbar, VARIANT_PARTS],
  viewProviders: [provideIcons({ lucideBookmark, lucideCircleAlert, lucideListFilter, lucideLock })],
  hostDirectives: [KeepFocus, SingleClicksDirective],
  host: { class: 'on-paper @container flex h-full flex-col', '(window:beforeprint)': 'drawAll()' },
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
  private readonly application = inject(ApplicationRef);
  private readonly drawsAll = signal(false);

  /** Also the last, so that the keyboard enters the list at either end. */
  protected drawsAtOnce(row: { opensGroup: boolean; isExpanded: boolean }, index: number, isLast: boolean): boolean {
    return this.drawsAll() || index < DRAWN_AT_ONCE || isLast || row.opensGroup || row.isExpanded;
  }

  /** Paper takes what stands there when this returns. */
  protected drawAll(): void {
    this.drawsAll.set(true);
    this.application.tick();
    this.drawsAll.set(false);
  }
}
