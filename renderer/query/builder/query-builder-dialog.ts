/*
 * Shows the graphical query builder in a dialog and holds the edited query until the user decides.
 * Each change that the builder emits goes into one signal, which also feeds the builder's input.
 * Apply first lets the builder take over a pending text draft and closes only if that succeeds,
 * while Cancel drops the signal's content.
 */
import { Component, signal } from '@angular/core';
import type { WhereQueryExtended } from '#shared/query-model';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import type { BuilderColumn } from '../builder-columns';
import { QueryBuilderGraphical } from './query-builder-graphical';
import type { EditedQuery } from './tree-edits';

export interface QueryBuilderDialogData {
  query: WhereQueryExtended;
  columns: BuilderColumn[];
  sampleId?: string | null;
  databaseId?: string | null;
}

/** Closes with the edited query, with null for a cleared one, and with no value when cancelled. */
@Component({
  selector: 'app-query-builder-dialog',
  imports: [QueryBuilderGraphical],
  host: { class: 'flex h-[80vh] w-[90vw] max-w-[1200px] flex-col' },
  template: `
    <h2 class="dialog-header dialog-title">Advanced Query Editor</h2>
    <app-query-builder-graphical
      #builder
      class="flex-1 px-2"
      [queryInput]="currentQuery()"
      [availableColumns]="dialog.data.columns"
      [sampleId]="dialog.data.sampleId"
      [databaseId]="dialog.data.databaseId"
      (queryChange)="currentQuery.set($event)"
    />
    <footer class="dialog-footer">
      <button type="button" class="btn" (click)="dialog.close()">Cancel</button>
      <button type="button" class="btn btn-primary" (click)="builder.applyDraft() && dialog.close(currentQuery())">
        Apply
      </button>
    </footer>
  `,
})
export class QueryBuilderDialog {
  readonly dialog = injectDialogRef<QueryBuilderDialogData, EditedQuery>();
  /**
   * Starts as the query handed in. Apply reads it only after applyDraft() has run, because that
   * call may still emit a last change into it.
   */
  protected readonly currentQuery = signal<EditedQuery>(this.dialog.data.query);
}
