/*
 * Drives the job page from signals that hold the job list, the search text, the status filter and
 * the chosen id. Tabs, rows and details are computed from these, so replacing the list brings all
 * three up to date at once. Refreshing and stopping are acted out with timers, which are cut off
 * when the component is destroyed.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import { JobConsole } from '../../samples/jobs/job-console';
import { elapsed, getStatusBadgeClasses } from '../../samples/jobs/job-display';
import { JobDrawer } from '../../samples/jobs/job-drawer';
import { JobValues } from '../../samples/jobs/job-values';
import { jobStatusColor } from '../../samples/job-status';
import { cancelJob, filterMockupJobs, JobStatus, MOCKUP_JOBS, type StatusFilter, valueRows } from './mock-jobs';

export { BackendType, JobStatus } from './mock-jobs';

/**
 * Cancelled and stale jobs have no tab of their own; they turn up under All Jobs.
 */
const TABS: readonly { label: string; value: StatusFilter }[] = [
  { label: 'All Jobs', value: 'ALL' },
  { label: 'Running', value: JobStatus.RUNNING },
  { label: 'Pending', value: JobStatus.PENDING },
  { label: 'Succeeded', value: JobStatus.SUCCEEDED },
  { label: 'Failed', value: JobStatus.FAILED },
];

/** The real job console over five jobs of its own, of which it can stop those that have not ended. */
@Component({
  selector: 'app-job-orchestrator-mockup',
  imports: [JobConsole, JobDrawer, JobValues],
  templateUrl: './job-orchestrator-mockup.component.html',
})
export class JobOrchestratorMockupComponent {
  /**
   * Kept as a field because takeUntilDestroyed can look it up by itself just in an injection
   * context, and the timers start later than that.
   */
  private readonly destroyed = inject(DestroyRef);

  private readonly jobs = signal(MOCKUP_JOBS);
  protected readonly searchQuery = signal('');
  protected readonly statusFilter = signal<StatusFilter>('ALL');
  protected readonly isRefreshing = signal(false);
  protected readonly isKilling = signal(false);
  protected readonly selectedId = signal<string | undefined>(undefined);

  protected readonly elapsed = elapsed;
  /**
   * The search text is left out, so the counts hold still while the user types: at first 5, 1, 1,
   * 1 and 1.
   */
  protected readonly tabs = computed(() =>
    TABS.map((tab) => ({ ...tab, count: filterMockupJobs(this.jobs(), tab.value).length })),
  );
  /**
   * The short id is the second dash-separated part: job-9f8e7d6c becomes #9f8e7d6c.
   */
  protected readonly rows = computed(() =>
    filterMockupJobs(this.jobs(), this.statusFilter(), this.searchQuery()).map((job) => ({
      ...job,
      shortId: `#${job.id.split('-')[1]}`,
      badge: getStatusBadgeClasses(shownStatus(job.status)),
    })),
  );
  protected readonly details = computed(() => {
    // No match, as when nothing is selected, makes the whole of details undefined.
    const job = this.jobs().find(({ id }) => id === this.selectedId());
    return (
      job && {
        ...job,
        canCancel: job.status === JobStatus.RUNNING || job.status === JobStatus.PENDING,
        // A job that only waits stands out in the table, among others; here it is on its own.
        statusClass: job.status === JobStatus.PENDING ? 'text-secondary' : jobStatusColor(shownStatus(job.status)),
        tables: [
          { heading: 'Parameters', rows: valueRows(job.params) },
          { heading: 'Metadata', rows: valueRows(job.metadata) },
          { heading: 'Resources', rows: valueRows(job.resources) },
        ],
      }
    );
  });

  protected refreshData(): void {
    this.isRefreshing.set(true);
    this.after(800, () => this.isRefreshing.set(false));
  }

  protected killJob(id: string): void {
    this.isKilling.set(true);
    // The job keeps its old status until the second is over. Then it is cancelled and selected, so
    // details show it as ended.
    this.after(1000, () => {
      this.jobs.update((jobs) => cancelJob(jobs, id));
      this.selectedId.set(id);
      this.isKilling.set(false);
    });
  }

  private after(ms: number, act: () => void): void {
    timer(ms).pipe(takeUntilDestroyed(this.destroyed)).subscribe(act);
  }
}

/** A job that nobody hears from any more is shown as one that was stopped. */
function shownStatus(status: JobStatus) {
  return status === JobStatus.STALE ? JobStatus.CANCELLED : status;
}
