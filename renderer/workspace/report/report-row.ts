/*
 * Draws one variant as a table row, with a round tier label that is also usable alone. The row
 * stores nothing: edits go through the `TextDraft` it is given, and a click on the bin only emits
 * `removed`. `removedFrom` governs what is left to do: either value hides the row in print and
 * takes the button away, but only 'notebook' also locks the comment, since one removed from the
 * report may still be being written.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideTrash2 } from '@ng-icons/lucide';
import { ClassificationBadge } from './classification-badge';
import { EditableText } from './editable-text';
import type { ReportVariantRow } from './report-rows';
import type { TextDraft } from './text-draft';
import { tierColor } from './tier-groups';

@Component({
  selector: 'app-tier-icon',
  host: {
    class:
      'flex size-6 shrink-0 items-center justify-center rounded-full border border-current/40 bg-current/10 text-2xs font-semibold',
    '[class]': 'color()',
  },
  template: '{{ label() }}',
})
export class TierIcon {
  readonly label = input.required<string>();

  /**
   * Border and background use the current text colour, so this one class tints the whole icon.
   */
  protected readonly color = computed(() => tierColor(this.label()));
}

/** A variant among the report's cards: its details are projected, its comment can be edited, and it can be removed. */
@Component({
  selector: 'tr[appReportRow]',
  imports: [ClassificationBadge, EditableText, NgIcon, TierIcon],
  viewProviders: [provideIcons({ lucideTrash2 })],
  host: { class: 'group/row align-top *:py-3', '[class.print:hidden]': 'variant().removedFrom' },
  template: `
    @let row = variant();
    <td><app-tier-icon [label]="tierLabel()" /></td>
    <td class="space-y-1 wrap-anywhere"><ng-content /></td>
    <td class="wrap-anywhere">
      <app-classification-badge [classification]="row.classification" />
      <p class="mt-1 font-mono text-2xs text-faint">ID: {{ row.id }}</p>
    </td>
    <td>
      <app-editable-text
        emptyText="No comment added."
        placeholder="Add interpretation for this variant..."
        editTitle="Edit comment"
        [text]="row.comment"
        [noted]="row.noted ?? ''"
        [draft]="draft()"
        [isReadOnly]="isReadOnly() || row.removedFrom === 'notebook'"
      />
    </td>
    <td class="pl-0!">
      @if (!isReadOnly() && !row.removedFrom) {
        <button
          type="button"
          class="icon-button group-hover/row:opacity-100! hover:text-error focus-visible:opacity-100! pointer-fine:opacity-0"
          title="Remove from report"
          (click)="removed.emit()"
        >
          <ng-icon name="lucideTrash2" />
        </button>
      }
    </td>
  `,
})
export class ReportRow {
  /**
   * The alias equals the selector's attribute, so `[appReportRow]` both picks the component and
   * binds its variant. Only the fields read here are required, and a row without `removedFrom`
   * counts as reported.
   */
  readonly variant = input.required<
    Pick<ReportVariantRow, 'id' | 'classification' | 'comment'> &
      Partial<Pick<ReportVariantRow, 'noted' | 'removedFrom'>>
  >({ alias: 'appReportRow' });
  readonly tierLabel = input.required<string>();
  readonly draft = input.required<TextDraft>();
  readonly isReadOnly = input.required<boolean>();
  /**
   * Carries no id, so the parent has to know from its own loop which row was meant.
   */
  readonly removed = output();
}
