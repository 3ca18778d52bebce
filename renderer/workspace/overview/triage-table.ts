import { Component, inject, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideFileCheck, lucideFilePlus } from '@ng-icons/lucide';
import { Mark } from '../../frame/genetics/mark';
import { ReviewSheet } from './review-sheet';
import { TierHeading } from './tier-heading';
import { TriageActions } from './triage-actions';
import type { TriageEntry } from './triage-entry';
import { VariantMenu } from './variant-menu';

export interface TriageRow {
  entry: TriageEntry;
  opensGroup: boolean;
  isExpanded: boolean;
}

@Component({
  selector: 'app-triage-table',
  imports: [Mark, NgIcon, ReviewSheet, TierHeading, VariantMenu],
  viewProviders: [provideIcons({ lucideChevronRight, lucideFileCheck, lucideFilePlus })],
  host: { class: '@container block' },
  templateUrl: './triage-table.component.html',
})
export class TriageTable {
  readonly rows = input.required<readonly TriageRow[]>();
  readonly toggled = output<string>();

  protected readonly actions = inject(TriageActions);

  protected cut(text: string | undefined, length: number): string {
    if (!text) return '-';
    return text.length > length ? `${text.slice(0, length)}...` : text;
  }

  protected onReportClick(event: Event, entry: TriageEntry): void {
    event.stopPropagation();
    if (this.actions.canEdit(entry)) void this.actions.toggleReport(entry);
  }
}
