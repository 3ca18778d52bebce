/*
 * Connects the confirmation to a command run that the opener passes in along with the action.
 * Confirming builds the command from the action and the comment and sends it through the run,
 * whose signals feed the progress line and the list of failures. The dialog closes by itself only
 * when nothing is pending, so a partial failure leads back to the same question for the rest.
 */
import { Component, signal } from '@angular/core';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { Notice } from '../../frame/widgets/notice';
import { AnalysesOf } from '../analyses-of';
import type { CommandRun } from '../command-run';
import { BulkActionConfirmation } from './bulk-action-confirmation';
import { commandOf, type SampleBulkAction } from './bulk-actions';

/** Asks before a command is run, and stays open until every sample has it. */
@Component({
  selector: 'app-bulk-action-dialog',
  imports: [AnalysesOf, BulkActionConfirmation, Notice],
  template: `
    <app-bulk-action-confirmation
      [action]="action"
      [count]="run.isRunning() ? run.targets.length : run.pending().length"
      [isRunning]="run.isRunning()"
      [(comment)]="actionComment"
      (cancelled)="dialog.close()"
      (confirmed)="confirmAction()"
    >
      @if (action.value === 'SAMPLE_REMOVE') {
        <app-analyses-of [sampleIds]="sampleIds" />
      }
      @if (run.isRunning()) {
        <p role="status" class="text-muted">Done for {{ run.doneCount() }} of {{ run.targets.length }}…</p>
      } @else if (run.failures().length > 0) {
        <app-notice tone="error" icon>
          <p>Done for {{ run.doneCount() }} of {{ run.targets.length }}. "Confirm" tries only these again:</p>
          <ul class="max-h-48 overflow-y-auto">
            @for (failure of run.failures(); track failure.id) {
              <li><strong>{{ failure.name }}</strong>: {{ failure.reason }}</li>
            }
          </ul>
        </app-notice>
      }
    </app-bulk-action-confirmation>
  `,
})
export class BulkActionDialog {
  readonly dialog = injectDialogRef<{ action: SampleBulkAction; run: CommandRun }>();

  /**
   * The action and the run must be set before the fields below, which read them while the
   * component is being created.
   */
  protected readonly action = this.dialog.data.action;
  protected readonly run = this.dialog.data.run;
  protected readonly sampleIds = this.run.targets.map(({ id }) => Number(id));
  /**
   * Kept here for as long as the dialog is open, so a second try sends the same comment unless the
   * user edits it.
   */
  protected readonly actionComment = signal('');

  protected async confirmAction(): Promise<void> {
    await this.run.send(commandOf(this.action, this.actionComment()), 'go on');
    // After 10 samples with 3 still pending the dialog stays open, and the confirmation then asks
    // about 3.
    if (this.run.pending().length === 0) this.dialog.close();
  }
}
