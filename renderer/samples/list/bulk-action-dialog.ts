import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideInfo, lucideTriangleAlert } from '@ng-icons/lucide';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { Notice } from '../../frame/widgets/notice';
import type { CommandRun } from '../command-run';
import { commandOf, type SampleBulkAction } from './bulk-actions';

/** Asks before a command is run, and stays open until every sample has it. */
@Component({
  selector: 'app-bulk-action-dialog',
  imports: [FormField, NgIcon, Notice],
  viewProviders: [provideIcons({ lucideInfo, lucideTriangleAlert })],
  host: { class: 'dialog-body flex w-lg max-w-full flex-col gap-3' },
  template: `
    @let isDanger = action.intent === 'danger';
    <header class="flex items-center gap-3">
      <ng-icon
        size="18"
        class="box-content rounded-full bg-current/10 p-2"
        [class]="isDanger ? 'text-error!' : 'text-primary!'"
        [name]="isDanger ? 'lucideTriangleAlert' : 'lucideInfo'"
      />
      <h2 class="dialog-title">{{ action.label }}</h2>
    </header>
    <p>
      You are about to run <strong>{{ action.label }}</strong> on
      {{ run.isRunning() ? run.targets.length : run.pending().length }} sample(s).
    </p>
    @if (action.inputLabel) {
      <label class="flex flex-col gap-1">
        <span class="font-medium">{{ action.inputLabel }}</span>
        <textarea
          rows="3"
          class="textarea w-full"
          placeholder="Enter reason or details..."
          [formField]="actionComment"
        ></textarea>
      </label>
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
    <div class="dialog-actions mt-2">
      <button type="button" class="btn" (click)="dialog.close()">Cancel</button>
      <button
        type="button"
        class="btn"
        [class]="isDanger ? 'btn-error' : 'btn-primary'"
        [disabled]="run.isRunning()"
        (click)="confirmAction()"
      >
        Confirm
      </button>
    </div>
  `,
})
export class BulkActionDialog {
  readonly dialog = injectDialogRef<{ action: SampleBulkAction; run: CommandRun }>();

  protected readonly action = this.dialog.data.action;
  protected readonly run = this.dialog.data.run;
  protected readonly actionComment = form(signal(''));

  protected async confirmAction(): Promise<void> {
    await this.run.send(commandOf(this.action, this.actionComment().value()), 'go on');
    if (this.run.pending().length === 0) this.dialog.close();
  }
}
