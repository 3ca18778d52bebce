/*
 * The template is driven by signals computed from the status and job that VcfStore holds, so this
 * component keeps no copy of the job. A click runs a chain of awaited steps: the genome question
 * where one is needed, the catalog, the source dialog and at last store.annotate. Closing either
 * dialog without an answer ends the chain with no job started. A step that throws becomes a toast,
 * while a job that ends badly shows as the tag with the Dismiss button.
 */
import { Component, computed, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideLayersPlus } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { annotationObjection } from '#shared/annotation-objection';
import { failureText } from '../../../frame/api/failure-text';
import { DialogService } from '../../../frame/dialogs/dialog-service';
import { VcfStore } from '../vcf-store';
import { AnnotateVcfDialog, type AnnotateVcfDialogData } from './annotate-vcf-dialog';
import { GenomeQuestionDialog } from './genome-question-dialog';

/** Starts an annotation job from the VCF editor's title bar, and shows how it goes. */
@Component({
  selector: 'app-annotate-controls',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideLayersPlus })],
  host: { class: 'contents text-xs' },
  template: `
    @if (annotationOutcome(); as outcome) {
      <span role="alert" class="tag max-w-[min(100%,36rem)] gap-2" [class]="outcome.colour">
        <span class="truncate" [title]="outcome.text">{{ outcome.text }}</span>
        <button type="button" class="underline" (click)="store.clearAnnotationJob()">Dismiss</button>
      </span>
    }
    @if (annotationRunning()) {
      <span role="status" class="flex items-center gap-1.5 text-muted">
        <span class="loading loading-xs loading-spinner"></span>
        {{ annotationProgressLabel() }}
      </span>
    } @else {
      <button
        type="button"
        class="btn pointer-events-auto! btn-ghost px-2 btn-sm"
        [disabled]="!annotationReady()"
        [title]="tooltip()"
        (click)="openAnnotateDialog()"
      >
        <ng-icon name="lucideLayersPlus" size="14" />
        Annotate
      </button>
    }
  `,
})
export class AnnotateControls {
  protected readonly store = inject(VcfStore);
  private readonly dialogs = inject(DialogService);
  private readonly toastr = inject(ToastrService);
  /**
   * A plain field, not a signal, because the template does not read it. It stays true while the
   * dialogs are open, not only while the catalog loads.
   */
  private isAsking = false;

  /**
   * Comparing with true turns a missing status or missing capabilities into "not ready", so the
   * button stays disabled until the store has both.
   */
  protected readonly annotationReady = computed(() => this.store.status()?.capabilities?.annotationReady === true);
  protected readonly tooltip = computed(() =>
    this.annotationReady()
      ? 'Add annotation columns to this VCF'
      : "Annotation needs the full file cached. Use 'Materialize full cache' first.",
  );
  protected readonly annotationRunning = computed(() => {
    const state = this.store.annotationJob()?.state;
    return state === 'QUEUED' || state === 'RUNNING';
  });
  /**
   * Only the first source's percent is shown. The loose null check lets 0 through as "0%", and
   * 41.6 becomes "42%".
   */
  protected readonly annotationProgressLabel = computed(() => {
    const percent = this.store.annotationJob()?.sources[0]?.percent;
    return percent == null ? 'Annotating…' : `Annotating… ${Math.round(percent)}%`;
  });
  /**
   * Null hides the tag. Any state other than queued, running, ready or over quota counts as a
   * failure, and an empty message falls back to the general text.
   */
  protected readonly annotationOutcome = computed(() => {
    const job = this.store.annotationJob();
    if (!job || job.state === 'READY' || this.annotationRunning()) return null;
    return job.state === 'QUOTA_EXCEEDED'
      ? { colour: 'text-warning', text: 'Daily free limit reached — sign in for more.' }
      : { colour: 'text-error', text: job.message || 'Annotation failed.' };
  });

  protected async openAnnotateDialog(): Promise<void> {
    // A double click arrives before the catalog does.
    if (this.isAsking) return;
    this.isAsking = true;
    try {
      if (!(await this.knowsGenome())) return;
      const catalog = await this.store.loadAnnotationCatalog();
      // Read after the awaits above, so the objection is judged on the status as it stands now,
      // not as it was at the click. One objection marks every source unavailable, on copies of the
      // catalog entries.
      const unavailableReason = annotationObjection(this.store.status() ?? {});
      const data: AnnotateVcfDialogData = {
        catalog: catalog.map((source) =>
          unavailableReason ? { ...source, available: false, unavailableReason } : source,
        ),
        appliedSourceIds: this.store.annotationLayers().map((layer) => layer.sourceId),
      };
      const options = { closeOnBackdrop: true, showCloseButton: true };
      const sources = await this.dialogs.open(AnnotateVcfDialog, data, {}, options);
      if (sources?.length) await this.store.annotate(sources);
    } catch (failure) {
      this.toastr.error(failureText(failure, 'Could not start annotation.'), 'Annotate');
    } finally {
      // Runs on the early return too, so declining the genome question does not leave the button
      // dead.
      this.isAsking = false;
    }
  }

  /** Asks the user where the file does not tell. */
  private async knowsGenome(): Promise<boolean> {
    // With no status yet, genomeBuildAssumed is undefined and the answer is true: the question is
    // put only for a build that was assumed, and not when otherGenome is set.
    const { genomeBuildAssumed, otherGenome } = this.store.status() ?? {};
    if (!genomeBuildAssumed || otherGenome) return true;
    const options = { closeOnBackdrop: true, showCloseButton: true };
    const build = await this.dialogs.open(GenomeQuestionDialog, undefined, {}, options);
    if (build) await this.store.chooseGenome(build);
    return build !== undefined;
  }
}
