/*
 * Offers the pipelines that suit the sample, submits them, and follows their jobs. One resource
 * holds the job list and takes in each new answer of `followJobs`, and the latest job and the
 * state of the buttons are derived from it. Submitting reloads that list instead of adding the job
 * by hand. When an answer differs from the list on show, the sample is read again as well.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlay } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, tap } from 'rxjs';
import { isSame } from '#shared/merged';
import { isJobActive, type OrchestratorJob, PIPELINE_TYPES, type PipelineType } from '#shared/orchestrator-job';
import { causeText } from '../../frame/api/failure-text';
import { onReturn } from '../../frame/loading/on-return';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { Section } from '../../frame/widgets/section';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { JobService, latestJobOf } from '../../samples/job-service';
import { jobStatusClass } from '../../samples/job-status';

const pipelineJobs = {
  ANNOTATE: {
    run: 'Run Annotation',
    none: 'No annotation jobs submitted yet.',
    success: 'Annotation job submitted',
    failure: 'Failed to submit annotation job',
  },
  GERMLINE: {
    run: 'Run Germline',
    none: 'No germline jobs submitted yet.',
    success: 'Germline job submitted',
    failure: 'Failed to submit germline job',
  },
  TRIO: {
    run: 'Run Trio',
    none: 'No trio jobs submitted yet.',
    success: 'Trio job submitted',
    failure: 'Failed to submit trio job',
  },
};

/** Starts the pipelines of the screen's sample, and shows the latest job of each. */
@Component({
  selector: 'app-pipeline-jobs',
  imports: [NgIcon, Section],
  viewProviders: [provideIcons({ lucidePlay })],
  host: { class: 'block' },
  templateUrl: './pipeline-jobs.component.html',
})
export class PipelineJobs {
  private readonly sample = inject(SamplePublicService);
  private readonly jobService = inject(JobService);
  private readonly toastr = inject(ToastrService);
  /**
   * A list, since jobs of different types can be on their way at the same time. It is replaced and
   * never changed in place, because a signal notices only a new value.
   */
  private readonly submittingJobs = signal<readonly PipelineType[]>([]);

  protected readonly jobsResource = rxResource({
    params: () => this.sample.sampleId() || undefined,
    // `tap` runs before the resource takes the answer over, so `noteChange` can still compare it
    // with the list on show.
    stream: ({ params: id }) => this.jobService.followJobs(id).pipe(tap((answer) => this.noteChange(answer))),
  });

  protected readonly offeredTypes = computed(() => {
    const isOffered = {
      ANNOTATE: true,
      GERMLINE: ['ENRICHMENT', 'ENRICHMENT_FROM_BAM'].includes(this.sample.experimentType()),
      TRIO: this.sample.trioDetails() !== null,
    };
    // The order of the buttons is that of `PIPELINE_TYPES`, not of the object above.
    return PIPELINE_TYPES.filter((type) => isOffered[type]);
  });

  protected readonly texts = pipelineJobs;
  protected readonly jobStatusClass = jobStatusClass;

  constructor() {
    // After a long outage nobody asks any more, and the last job may still run.
    onReturn(() => this.jobsResource.error() && this.jobsResource.reload());
  }

  protected isSubmitting(type: PipelineType): boolean {
    return this.submittingJobs().includes(type);
  }

  protected latestJob(type: PipelineType): OrchestratorJob | undefined {
    return latestJobOf(type, this.shownJobs() ?? []);
  }

  /** Until the list has come it may lack the job that was just submitted, and a click would start a second one. */
  protected isButtonDisabled(type: PipelineType): boolean {
    // A list that failed to load blocks nothing: it is no longer loading and has no active job, so
    // a pipeline can still be started.
    return this.isSubmitting(type) || this.jobsResource.isLoading() || isJobActive(this.latestJob(type));
  }

  private shownJobs(): OrchestratorJob[] | undefined {
    // `undefined` means that there is no list, which `noteChange` must tell from an empty one.
    // Reading `value()` in the error state would throw.
    return this.jobsResource.hasValue() ? this.jobsResource.value().content : undefined;
  }

  /** The sample's own status and figures follow its jobs. */
  private noteChange({ content }: { content: OrchestratorJob[] }): void {
    // With no list on show the answer is compared with itself and counts as unchanged, so opening
    // the panel doesn't read the sample a second time.
    if (!isSame(this.shownJobs() ?? content, content)) void this.sample.readAgain();
  }

  protected async runJob(type: PipelineType): Promise<void> {
    // Read once, so that the job goes to the sample that was on screen at the click.
    const sampleId = this.sample.sampleId();
    if (!sampleId) return;
    this.submittingJobs.update((types) => [...types, type]);
    try {
      await firstValueFrom(this.jobService.submitJob(type, sampleId));
      this.toastr.success(pipelineJobs[type].success);
      // Starts before `finally` removes the mark. The button thus passes from submitting to
      // loading without a moment in which a second click would count.
      reloadAfresh(this.jobsResource);
    } catch (failure) {
      this.toastr.error(causeText(failure, pipelineJobs[type].failure));
    } finally {
      // Runs after a failure too. No reload was started then, so the button is free for another
      // try at once.
      this.submittingJobs.update((types) => types.filter((other) => other !== type));
    }
  }
}
