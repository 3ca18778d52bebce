/*
 * Shows one variant in a table body of its own, which keeps the markup valid when it is projected
 * into the triage table. Like the card it only emits requests and leaves expansion and lock to the
 * parent.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideFileCheck, lucideFilePlus } from '@ng-icons/lucide';
import { Mark } from '../../frame/genetics/mark';
import { TierHeading } from './tier-heading';
import type { TriageFacts, TriageRequest } from './triage-entry';
import { VariantMenu } from './variant-menu';

/** One variant in a triage table. Its review sheet is projected. */
@Component({
  selector: 'tbody[appTriageRow]',
  imports: [Mark, NgIcon, TierHeading, VariantMenu],
  viewProviders: [provideIcons({ lucideChevronRight, lucideFileCheck, lucideFilePlus })],
  templateUrl: './triage-row.component.html',
})
export class TriageRow {
  readonly entry = input.required<TriageFacts>();
  /**
   * True for the first row of a tier while the board is sorted by tier.
   */
  readonly opensGroup = input.required<boolean>();
  readonly isExpanded = input.required<boolean>();
  readonly isLocked = input(false);
  readonly hasMenuBackdrop = input(true);
  readonly toggled = output();
  readonly asked = output<TriageRequest>();

  protected readonly canEdit = computed(() => !this.entry().isRemoved && !this.isLocked());

  /**
   * The dots come on top of the length: `frameshift` cut at 5 gives `frame...`, and at 10 stays
   * whole.
   */
  protected cut(text: string | undefined, length: number): string {
    if (!text) return '-';
    return text.length > length ? `${text.slice(0, length)}...` : text;
  }

  /**
   * The event is stopped even when editing is barred, so a click on a locked row does not reach
   * the handlers around the button.
   */
  protected onReportClick(event: Event): void {
    event.stopPropagation();
    if (this.canEdit()) this.asked.emit('report');
  }
}
