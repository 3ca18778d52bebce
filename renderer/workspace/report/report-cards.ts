/*
 * Shows tier groups handed in by the parent and keeps no report data of its own. A removal leaves
 * through the `removed` output, so the parent has to carry it out and pass in new groups, while
 * opening a variant's details goes straight to the workspace's view store. Drafts are fetched by
 * row id through `draftOf`, which leaves their ownership with the parent.
 */
import { Component, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePanelRight } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Mark } from '../../frame/genetics/mark';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { withSampleName } from '../overview/call-texts';
import { CarrierCalls } from './carrier-calls';
import { shortPercent } from './fraction-percent';
import { NoReportRows } from './no-report-rows';
import { ReportRow, TierIcon } from './report-row';
import type { ReportVariantRow } from './report-rows';
import type { TextDraft } from './text-draft';
import type { TierGroup } from './tier-groups';
import { typeColor } from './type-color';

/** The report's variants under their tiers, each with its analyst comment to edit. */
@Component({
  selector: 'app-report-cards',
  imports: [CarrierCalls, Mark, NgIcon, NoReportRows, ReportRow, TierIcon],
  viewProviders: [provideIcons({ lucidePanelRight })],
  host: { class: 'block overflow-x-auto print:overflow-visible' },
  hostDirectives: [KeepFocus],
  templateUrl: './report-cards.component.html',
})
export class ReportCards {
  readonly groups = input.required<readonly TierGroup[]>();
  readonly unreported = input.required<string>();
  readonly isReadOnly = input.required<boolean>();
  readonly draftOf = input.required<(rowId: string) => TextDraft>();
  readonly removed = output<string>();

  private readonly viewStore = inject(WorkspaceViewStore);

  protected openDetails({ detailsId, type, genome, genomeAssumed }: ReportVariantRow): void {
    this.viewStore.openDetails(detailsId, [], type, genome, genomeAssumed);
  }

  /**
   * One row still in the report makes this false. `every` is also true of an empty list, but
   * `toTierGroups` makes no group without rows.
   */
  protected isRemoved({ rows }: TierGroup): boolean {
    return rows.every(({ removedFrom }) => removedFrom);
  }

  protected readonly typeColor = typeColor;
  protected readonly shortPercent = shortPercent;
  protected readonly withSampleName = withSampleName;
}
