/*
 * Draws gene entries as a table whose rows unfold to show the full comment and who added the gene
 * and when. The component holds no rows itself: it renders `entries`, keeps the open ids in the
 * two-way `expanded`, and reports a removal through `removed`. The button with the arrow has no
 * handler of its own, since its click bubbles up to the row and toggles it once. The cell with the
 * remove button stops that bubbling, so removing a gene does not also open its row.
 */
import { DatePipe } from '@angular/common';
import { booleanAttribute, Component, input, model, output } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import { toggled } from '../../query/toggled';

export interface GeneEntry {
  /**
   * Identifies the row for rendering and in `expanded`, so it must be unique within the table.
   */
  id: string;
  symbol: string;
  /** The bare number, or a text that stands as it is. */
  hgncId?: number | string;
  /**
   * Cut to one line in the row and shown in full in the details. When absent, the row has a dash.
   */
  comment?: string;
  /**
   * The details leave out the line "Added by" when this is absent.
   */
  addedBy?: string;
  /**
   * Goes through the date pipe, so it must be a text that Angular can parse as a date, such as an
   * ISO one.
   */
  createdDate: string;
}

/** The genes of a list or of its draft. A click on a row opens its details. */
@Component({
  selector: 'app-gene-entries-table',
  imports: [DatePipe, Mark],
  host: { class: 'block' },
  template: `
    <!-- The icons are drawn here, since as components they took most of the time of a draft with 2,500 genes. -->
    <table class="dense list-table table-fixed">
      <thead class="sticky top-0 z-1">
        <tr>
          <td class="w-11"></td>
          <th class="w-24 sm:w-36">{{ symbolHeading() }}</th>
          <th class="w-28 sm:w-32">HGNC ID</th>
          <th>Comment</th>
          @if (removable()) {
            <th class="w-18 text-right">Actions</th>
          }
        </tr>
      </thead>
      <tbody>
        @for (entry of entries(); track entry.id) {
          @let isOpen = expanded().includes(entry.id);
          <tr class="cursor-pointer hover:bg-base-200" (click)="toggleGeneExpand(entry.id)">
            <td>
              <button
                type="button"
                class="icon-button flex"
                [attr.aria-label]="'Details of ' + entry.symbol"
                [attr.aria-expanded]="isOpen"
              >
                <svg
                  class="size-3.5 fill-none stroke-current stroke-2 transition-transform [stroke-linecap:round]"
                  viewBox="0 0 24 24"
                  [class.rotate-90]="isOpen"
                >
                  <path d="m9 18 6-6-6-6" />
                </svg>
              </button>
            </td>
            <td class="wrap-anywhere"><app-mark kind="gene" [value]="entry.symbol" /></td>
            <td class="font-mono text-xs">{{ hgncText(entry) }}</td>
            <td class="truncate" [attr.title]="removable() ? null : entry.comment">{{ entry.comment || '-' }}</td>
            @if (removable()) {
              <td (click)="$event.stopPropagation()">
                <button
                  type="button"
                  class="icon-button ml-auto flex"
                  title="Remove gene"
                  [attr.aria-label]="'Remove gene ' + entry.symbol"
                  (click)="removed.emit(entry)"
                >
                  <svg class="size-3.5 fill-none stroke-current stroke-2 [stroke-linecap:round]" viewBox="0 0 24 24">
                    <path
                      d="M10 11v6m4-6v6m5-11v14a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V6M3 6h18M8 6V4a2 2 0 0 1 2-2h4a2 2 0 0 1 2 2v2"
                    />
                  </svg>
                </button>
              </td>
            }
          </tr>
          @if (isOpen) {
            <tr class="bg-base-200">
              <td></td>
              <td [colSpan]="removable() ? 4 : 3">
                <div data-details class="grid gap-3 py-1 sm:grid-cols-2">
                  <div>
                    <h4 class="eyebrow">Comment</h4>
                    <p class="wrap-anywhere">{{ entry.comment || 'No comment provided for this gene.' }}</p>
                  </div>
                  <div>
                    <h4 class="eyebrow">Audit Information</h4>
                    @if (entry.addedBy) {
                      <p><span class="text-muted">Added by:</span> {{ entry.addedBy }}</p>
                    }
                    <p><span class="text-muted">Added on:</span> {{ entry.createdDate | date: 'medium' }}</p>
                  </div>
                </div>
              </td>
            </tr>
          }
        } @empty {
          <tr>
            <td class="py-6! text-center text-muted" [colSpan]="removable() ? 5 : 4">{{ emptyText() }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class GeneEntriesTable {
  readonly entries = input.required<readonly GeneEntry[]>();
  readonly symbolHeading = input.required<string>();
  readonly emptyText = input.required<string>();
  /**
   * `booleanAttribute` lets the bare attribute `removable` count as true. It adds a fifth column,
   * so the `colSpan` values in the template depend on it and must change along with the columns.
   */
  readonly removable = input(false, { transform: booleanAttribute });
  /**
   * The row stays until the parent passes `entries` without it.
   */
  readonly removed = output<GeneEntry>();

  /** The ids of the open rows. */
  readonly expanded = model<readonly string[]>([]);

  protected hgncText({ hgncId }: GeneEntry): string {
    // The number 1100 becomes "HGNC:1100", while a text is shown unchanged. Only a missing id
    // gives the dash, since `??` lets an empty text through.
    return typeof hgncId === 'number' ? `HGNC:${hgncId}` : (hgncId ?? '-');
  }

  protected toggleGeneExpand(id: string): void {
    // Goes through `update` on the model, so a parent bound to `expanded` learns of the change.
    this.expanded.update((ids) => toggled(ids, id));
  }
}
