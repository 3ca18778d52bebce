/*
 * Shows the facts about one table column in a dialog. The column comes in as the dialog's data and
 * is only read here. The template prints the heading, the descriptions, the source and the
 * multi-valued flag itself, and takes the remaining facts from a list built when the component is
 * created. Closing hands back no result.
 */
import { Component } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDatabase, lucideLink, lucideSquareMinus, lucideSquarePlus } from '@ng-icons/lucide';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import type { TableColumn } from '../../query/columns/table-column';

/**
 * The VCF description gets a section of its own only where it differs from the column's
 * description, so the same text isn't printed twice. A missing source still has its line, as "Not
 * specified".
 */
@Component({
  selector: 'app-column-about',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideDatabase, lucideLink, lucideSquareMinus, lucideSquarePlus })],
  host: { class: 'dialog-body flex w-md max-w-full flex-col gap-4 wrap-anywhere' },
  template: `
    <header class="flex items-start justify-between gap-4">
      <div class="min-w-0">
        <h2 class="dialog-title">{{ column.name }}</h2>
        <p class="flex items-center gap-1 text-xs text-muted">
          <ng-icon name="lucideLink" /> <span class="truncate font-mono" [title]="column.key">{{ column.key }}</span>
        </p>
      </div>
      <span class="tag rounded-full px-2 text-primary">{{ column.columnType }}</span>
    </header>

    @if (column.description; as description) {
      <section>
        <h3 class="eyebrow">Description</h3>
        <p>{{ description }}</p>
      </section>
    }
    @let vcfDescription = column.configEntry?.vcfDescription;
    @if (vcfDescription && vcfDescription !== column.description) {
      <section>
        <h3 class="eyebrow">VCF Description</h3>
        <p>{{ vcfDescription }}</p>
      </section>
    }

    <dl class="facts border-t pt-4 [&_dd]:flex [&_dd]:items-center [&_dd]:gap-1">
      <div>
        <dt>Source</dt>
        @if (column.configEntry?.source; as source) {
          <dd><ng-icon name="lucideDatabase" /> {{ source }}</dd>
        } @else {
          <dd class="text-faint">Not specified</dd>
        }
      </div>
      <div>
        <dt>Multi-valued</dt>
        @if (column.multiValued) {
          <dd><ng-icon name="lucideSquarePlus" class="text-success!" /> Yes</dd>
        } @else {
          <dd><ng-icon name="lucideSquareMinus" /> No</dd>
        }
      </div>
      @for (fact of facts; track fact.label) {
        <div>
          <dt>{{ fact.label }}</dt>
          <dd>{{ fact.text }}</dd>
        </div>
      }
    </dl>

    <div class="dialog-actions mt-0">
      <button type="button" class="btn btn-sm" (click)="dialog.close()">Close</button>
    </div>
  `,
})
export class ColumnAbout {
  readonly dialog = injectDialogRef<TableColumn>();
  protected readonly column = this.dialog.data;
  /**
   * Worked out once, from the fields above, which must therefore stay above it. The filter drops a
   * fact without text, so a column with no role or category has no such line; "No" is text and
   * stays. A role of GENE_SYMBOL reads "GENE SYMBOL".
   */
  protected readonly facts = [
    { label: 'Role', text: this.column.configEntry?.role?.replaceAll('_', ' ') },
    { label: 'Category', text: this.column.category },
    { label: 'Sortable', text: this.column.sortable ? 'Yes' : 'No' },
    { label: 'Filterable', text: this.column.filterable ? 'Yes' : 'No' },
  ].filter(({ text }) => text);
}
