/*
 * Holds the view state of a job list, namely the search, the chosen tab and the selected job, and
 * derives everything shown from it and the jobs input. Filtering comes first and formatting
 * second, so only rows that pass are formatted. Loading and cancelling leave as events, and their
 * results return through the inputs.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import { JobConsole } from './job-console';
import { JobDetails } from './job-details';
import { formatDate, getDuration, getStatusBadgeClasses, shortId } from './job-display';
import { filterJobs, STATUS_TABS, type StatusFilter } from './job-filter';

/** A list of jobs with its tabs, search and details. Its host loads and cancels. */
@Component({
  selector: 'app-job-orchestrator',
  imports: [JobConsole, JobDetails],
  templateUrl: './job-orchestrator.component.html',
})
export class JobOrchestrator {
  readonly jobs = input<readonly OrchestratorJob[]>([]);
  readonly isLoading = input(false);
  readonly isKilling = input(false);
  /** Why the last load failed. */
  readonly loadError = input('');
  readonly refreshRequested = output();
  readonly cancelJobRequested = output<string>();

  protected readonly searchQuery = signal('');
  protected readonly statusFilter = signal<StatusFilter>('ALL');
  protected readonly selectedId = signal<string | undefined>(undefined);
  /**
   * Only the id is kept, so after a reload the details show the fresh job, and they have none to
   * show once the job is gone from the list.
   */
  protected readonly selectedJob = computed(() => this.jobs().find(({ publicId }) => publicId === this.selectedId()));

  protected readonly tabs = computed(() => {
    // An empty list counts as an answer only when nothing is loading and nothing failed: then the
    // tabs say 0, otherwise they carry no count. Jobs from an earlier load are still counted
    // during a reload.
    const isKnown = this.jobs().length > 0 || !(this.isLoading() || this.loadError());
    return STATUS_TABS.map((tab) => ({
      ...tab,
      count: isKnown ? filterJobs(this.jobs(), tab.value).length : undefined,
    }));
  });
  private readonly filteredJobs = computed(() => filterJobs(this.jobs(), this.statusFilter(), this.searchQuery()));
  protected readonly rows = computed(() =>
    this.filteredJobs().map((job) => ({
      ...job,
      badge: getStatusBadgeClasses(job.status),
      shortId: shortId(job.publicId),
      created: formatDate(job.createdAt),
      duration: getDuration(job),
    })),
  );
}
