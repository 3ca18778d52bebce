/*
 * Shows the current list filters as ready-made shell and Python calls to the public API. The query
 * arrives as the dialog's data, the frame gets two functions that build the commands, and a
 * warning appears when the query has filters that the commands cannot express.
 */
import { Component } from '@angular/core';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { ApiQueryFrame } from '../api-query-frame';
import { buildCurlCommand, buildPythonCommand, leavesFiltersOut } from './list-api-commands';
import type { SamplesQuery } from './list-filters';

@Component({
  selector: 'app-api-query-dialog',
  imports: [ApiQueryFrame],
  template: `
    <app-api-query-frame
      heading="API Query — Analyses List"
      path="/api-public/v1/analyses/list"
      [bash]="curlCommand"
      [python]="pythonCommand"
      (closed)="dialog.close()"
    >
      Reproduces the current search filters programmatically.
      @if (isIncomplete) {
        <span class="text-warning">
          It leaves out organization, sample name, project name, sequencing ID, target and OR, so it finds other samples
          than this list.
        </span>
      }
    </app-api-query-frame>
  `,
})
export class ApiQueryDialogComponent {
  readonly dialog = injectDialogRef<SamplesQuery>();

  /**
   * Arrow functions, because the frame receives them as plain values and they must still find this
   * dialog's data.
   */
  protected readonly curlCommand = (endpoint: string) => buildCurlCommand(endpoint, this.dialog.data);
  protected readonly pythonCommand = (endpoint: string) => buildPythonCommand(endpoint, this.dialog.data);
  /**
   * Worked out once, as the query is handed over when the dialog opens.
   */
  protected readonly isIncomplete = leavesFiltersOut(this.dialog.data);
}
