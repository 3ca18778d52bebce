/*
 * Shows the tier buttons and the actions for one entry and passes each click on as a request,
 * without carrying it out. What can be clicked follows from the entry and the lock: a removed
 * variant keeps its tier on view but offers only to be restored. The label of the report button is
 * read from the entry, so it changes only when the parent hands in a changed one.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCircleAlert,
  lucideDna,
  lucideFileCheck,
  lucideFilePlus,
  lucidePanelRight,
  lucideTrash2,
} from '@ng-icons/lucide';
import { TierButtons } from './tier-buttons';
import type { TriageFacts, TriageRequest } from './triage-entry';

/** The tier and the actions beside a review sheet. */
@Component({
  selector: 'app-review-actions',
  imports: [NgIcon, TierButtons],
  viewProviders: [
    provideIcons({ lucideCircleAlert, lucideDna, lucideFileCheck, lucideFilePlus, lucidePanelRight, lucideTrash2 }),
  ],
  host: {
    class: 'flex shrink-0 flex-col gap-2 border-t pt-3 @3xl:w-52 @3xl:border-t-0 @3xl:border-l @3xl:pt-0 @3xl:pl-4',
  },
  template: `
    @let variant = entry();
    @if (variant.tier) {
      <h3 class="eyebrow">Clinical Tier</h3>
    } @else {
      <h3 class="eyebrow flex items-center gap-1 text-error"><ng-icon name="lucideCircleAlert" />Assign Tier</h3>
    }
    <app-tier-buttons
      class="self-start"
      [tier]="variant.tier"
      [disabled]="variant.isRemoved || isLocked()"
      (chosen)="asked.emit({ tier: $event })"
    />
    <h3 class="eyebrow mt-2">Actions</h3>
    <div class="flex flex-wrap gap-1.5 *:justify-start @3xl:flex-col">
      @if (variant.isRemoved) {
        <button type="button" class="btn btn-sm" (click)="asked.emit('restore')">Restore Variant</button>
      } @else {
        <button type="button" class="btn btn-sm" (click)="asked.emit('details')">
          <ng-icon name="lucidePanelRight" />View Details
        </button>
        <button type="button" class="btn btn-sm" (click)="asked.emit('igv')">
          <ng-icon name="lucideDna" />Open in IGV
        </button>
        <button
          type="button"
          class="btn btn-sm"
          [class]="variant.inReport ? 'btn-soft btn-success disabled:bg-success/10 disabled:text-success!' : ''"
          [disabled]="isLocked()"
          (click)="asked.emit('report')"
        >
          <ng-icon [name]="variant.inReport ? 'lucideFileCheck' : 'lucideFilePlus'" />
          {{ variant.inReport ? 'Included in Report' : 'Add to Report' }}
        </button>
        <button
          type="button"
          class="btn btn-ghost btn-sm enabled:text-error"
          [disabled]="isLocked()"
          (click)="asked.emit('remove')"
        >
          <ng-icon name="lucideTrash2" />Remove Variant
        </button>
      }
    </div>
  `,
})
export class ReviewActions {
  readonly entry = input.required<TriageFacts>();
  /**
   * Disables the tier buttons, the report button and the removal. Viewing the details and opening
   * IGV stay possible, as they have no disabled state.
   */
  readonly isLocked = input(false);
  /**
   * Emits either an object with the chosen tier or a word such as "details" or "remove". "report"
   * is sent whether or not the variant is already included, so the receiver has to look at the
   * entry to know which of the two applies.
   */
  readonly asked = output<TriageRequest>();
}
