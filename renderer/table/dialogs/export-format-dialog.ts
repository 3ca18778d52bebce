/*
 * Asks for the format of an export and closes with the one whose button was pressed.
 */
import { Component } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileSpreadsheet, lucideFileText } from '@ng-icons/lucide';
import type { ExportFormat } from '#shared/table-database';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';

@Component({
  selector: 'app-export-format-dialog',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideFileSpreadsheet, lucideFileText })],
  host: { class: 'dialog-body flex w-72 flex-col gap-2 pt-3.5' },
  template: `
    <h2 class="dialog-title mb-1">Export format</h2>
    <button type="button" class="btn justify-start" (click)="dialog.close('xlsx')">
      <ng-icon name="lucideFileSpreadsheet" size="16" /> Excel (.xlsx)
    </button>
    <button type="button" class="btn justify-start" (click)="dialog.close('csv')">
      <ng-icon name="lucideFileText" size="16" /> CSV (.csv)
    </button>
  `,
})
export class ExportFormatDialog {
  /**
   * The first type says that the dialog takes no data, the second what it closes with. The
   * template's 'xlsx' and 'csv' must both be members of ExportFormat, and a further format needs a
   * button of its own.
   */
  readonly dialog = injectDialogRef<undefined, ExportFormat>();
}
