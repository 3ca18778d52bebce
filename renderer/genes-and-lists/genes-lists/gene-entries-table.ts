import { DatePipe } from '@angular/common';
import { booleanAttribute, Component, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight, lucideTrash2 } from '@ng-icons/lucide';
import type { GenesListEntry } from '#shared/api/genes-lists';
import { Mark } from '../../frame/genetics/mark';
import { toggled } from '../../query/toggled';

/** The genes of a list or of its draft. A click on a row opens its details. */
@Component({
  selector: 'app-gene-entries-table',
  imports: [DatePipe, Mark, NgIcon],
  viewProviders: [provideIcons({ lucideChevronRight, lucideTrash2 })],
  host: { class: 'block' },
  template: `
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
                <ng-icon name="lucideChevronRight" size="14" class="transition-transform" [class.rotate-90]="isOpen" />
              </button>
            </td>
            <td class="wrap-anywhere"><app-mark kind="gene" [value]="entry.symbol" /></td>
            <td class="font-mono text-xs">{{ entry.hgncId ? 'HGNC:' + entry.hgncId : '-' }}</td>
            <td class="truncate" [attr.title]="removable() ? null : entry.comment">{{ entry.comment || '-' }}</td>
            @if (removable()) {
              <td>
                <button
                  type="button"
                  class="icon-button ml-auto flex"
                  title="Remove gene"
                  [attr.aria-label]="'Remove gene ' + entry.symbol"
                  (click)="$event.stopPropagation(); removed.emit(entry)"
                >
                  <ng-icon name="lucideTrash2" size="14" />
                </button>
              </td>
            }
          </tr>
          @if (isOpen) {
            <tr class="bg-base-200">
              <td></td>
              <td [colSpan]="removable() ? 4 : 3">
                <div class="grid gap-3 py-1 sm:grid-cols-2">
                  <div>
                    <h4 class="eyebrow">Comment</h4>
                    <p class="wrap-anywhere">{{ entry.comment || 'No comment provided for this gene.' }}</p>
                  </div>
                  <div>
                    <h4 class="eyebrow">Audit Information</h4>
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
  readonly entries = input.required<readonly GenesListEntry[]>();
  readonly symbolHeading = input.required<string>();
  readonly emptyText = input.required<string>();
  readonly removable = input(false, { transform: booleanAttribute });
  readonly removed = output<GenesListEntry>();

  protected readonly expanded = signal<string[]>([]);

  protected toggleGeneExpand(id: string): void {
    this.expanded.update((ids) => toggled(ids, id));
  }
}
