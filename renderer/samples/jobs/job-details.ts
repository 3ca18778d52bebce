import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleX } from '@ng-icons/lucide';
import { isJobActive, type OrchestratorJob } from '#shared/orchestrator-job';
import { DialogBox } from '../../frame/dialogs/dialog-box';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { getStatusTextClass, getTimestamps } from './job-display';

/** The drawer with all that is known of one job. */
@Component({
  selector: 'app-job-details',
  imports: [DialogBox, NgIcon],
  viewProviders: [provideIcons({ lucideCircleX })],
  hostDirectives: [KeepFocus],
  host: { class: 'fixed inset-0 z-999 flex justify-end' },
  templateUrl: './job-details.component.html',
})
export class JobDetails {
  readonly job = input.required<OrchestratorJob>();
  readonly isKilling = input(false);
  readonly cancelRequested = output();
  readonly closed = output();

  protected readonly isActive = computed(() => isJobActive(this.job()));
  protected readonly statusClass = computed(() => getStatusTextClass(this.job().status));
  protected readonly tables = computed(() =>
    [
      { heading: 'Output Paths', rows: Object.entries(this.job().outputPaths ?? {}) },
      { heading: 'Timestamps', rows: getTimestamps(this.job()) },
    ].filter(({ rows }) => rows.length > 0),
  );
}
