/*
 * Loads the full job list and hands it to the shared job view, which only displays it and asks for
 * actions. Data flows from the job service through a resource into a signal that outlives failed
 * loads, then into the child's inputs. The child's events come back here as a reload or a
 * cancellation, and a successful cancellation ends in a reload, so the list changes only by asking
 * the server again.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, map } from 'rxjs';
import type { OrchestratorJob } from '#shared/orchestrator-job';
import { causeText } from '../../frame/api/failure-text';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { JobService } from '../job-service';
import { JobOrchestrator } from './job-orchestrator';

/** Everybody's jobs, as they were at the last load. The server decides who may see and cancel them. */
@Component({
  selector: 'app-admin-job-orchestrator',
  imports: [JobOrchestrator],
  template: `
    <app-job-orchestrator
      [jobs]="jobs()"
      [isLoading]="list.isLoading()"
      [isKilling]="isKilling()"
      [loadError]="loadError()"
      (refreshRequested)="loadJobs()"
      (cancelJobRequested)="onCancelJob($event)"
    />
  `,
})
export class AdminJobOrchestratorComponent {
  private readonly jobService = inject(JobService);
  private readonly toastr = inject(ToastrService);

  protected readonly list = rxResource({
    stream: () => this.jobService.listJobs().pipe(map(({ content }) => content)),
  });
  /** The last answer stays under the error of a failed load. */
  protected readonly jobs = linkedSignal<OrchestratorJob[] | undefined, OrchestratorJob[]>({
    // Reading the value of a failed resource throws, so hasValue() has to be asked first. An
    // undefined source makes the computation fall back to its own last result, or to an empty list
    // before the first answer.
    source: () => (this.list.hasValue() ? this.list.value() : undefined),
    computation: (answer, last) => answer ?? last?.value ?? [],
  });
  protected readonly loadError = computed(() =>
    this.list.status() === 'error' ? `The jobs could not be loaded. ${causeText(this.list.error())}` : '',
  );
  protected readonly isKilling = signal(false);

  protected loadJobs(): void {
    reloadAfresh(this.list);
  }

  protected async onCancelJob(publicId: string): Promise<void> {
    this.isKilling.set(true);
    try {
      // The rejection must be awaited inside the try, or neither the toast nor the reset of the
      // flag would follow it.
      await firstValueFrom(this.jobService.cancelJob(publicId));
      // Not awaited: the flag drops once the reload has been started, and the list shows its own
      // loading state.
      this.loadJobs();
    } catch (cause) {
      this.toastr.error(`The job was not cancelled. ${causeText(cause)}`);
    } finally {
      this.isKilling.set(false);
    }
  }
}
