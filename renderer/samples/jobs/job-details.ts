/*
 * Derives from one job what its drawer shows: whether it is still active, the colour of its status
 * and the tables of its values. All of it is computed from the job input, so a reloaded job
 * updates an open drawer.
 */
import { Component, computed, input, output } from '@angular/core';
import { isJobActive, type OrchestratorJob } from '#shared/orchestrator-job';
import { getStatusTextClass, getTimestamps } from './job-display';
import { JobDrawer } from './job-drawer';
import { JobValues } from './job-values';

/** The drawer with all that is known of one job. */
@Component({
  selector: 'app-job-details',
  imports: [JobDrawer, JobValues],
  templateUrl: './job-details.component.html',
})
export class JobDetails {
  readonly job = input.required<OrchestratorJob>();
  readonly isKilling = input(false);
  readonly cancelRequested = output();
  readonly closed = output();

  protected readonly isActive = computed(() => isJobActive(this.job()));
  protected readonly statusClass = computed(() => getStatusTextClass(this.job().status));
  /**
   * Tables without rows are dropped, so a job that has no output paths yet shows only its
   * timestamps.
   */
  protected readonly tables = computed(() =>
    [
      { heading: 'Output Paths', rows: Object.entries(this.job().outputPaths ?? {}) },
      { heading: 'Timestamps', rows: getTimestamps(this.job()) },
    ].filter(({ rows }) => rows.length > 0),
  );
}
