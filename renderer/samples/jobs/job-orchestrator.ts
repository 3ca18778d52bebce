import { Component, computed, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideRefreshCw, lucideSearch } from '@ng-icons/lucide';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import { InlineError } from '../../frame/loading/inline-error';
import { Page } from '../../frame/widgets/page';
import { RovingFocus } from '../../frame/widgets/roving-focus';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { JobDetails } from './job-details';
import { formatDate, getDuration, getStatusBadgeClasses, shortId } from './job-display';
import { filterJobs, STATUS_TABS, type StatusFilter } from './job-filter';

/** A list of jobs with its tabs, search and details. Its host loads and cancels. */
@Component({
  selector: 'app-job-orchestrator',
  imports: [InlineError, JobDetails, NgIcon, Page, RovingFocus, ScreenState, Section],
  viewProviders: [provideIcons({ lucideRefreshCw, lucideSearch })],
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
  protected readonly selectedJob = computed(() => this.jobs().find(({ publicId }) => publicId === this.selectedId()));

  protected readonly tabs = computed(() =>
    STATUS_TABS.map((tab) => ({ ...tab, count: filterJobs(this.jobs(), tab.value).length })),
  );
  /** Without an answer, a count of 0 would say that nothing runs. */
  protected readonly hasCounts = computed(() => this.jobs().length > 0 || !(this.isLoading() || this.loadError()));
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
