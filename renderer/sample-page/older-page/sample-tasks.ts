/*
 * Offers buttons that start server tasks for a sample, and one that opens the dialog for fastq
 * links. A click passes the task's code to the reannotate action, which asks first where results
 * would be deleted, sends the request and reports the outcome in an alert or a toast. While the
 * action runs, the row of buttons is marked as stale.
 */
import { Component, inject, input } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom } from 'rxjs';
import type { SampleTask } from '#shared/enumerations';
import type { SampleSummary } from '#shared/sample';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { action } from '../../frame/loading/action';

/**
 * Each pair holds the code sent to the service and the button's label, in the order shown. The
 * template tracks buttons by code, so a code must not appear twice. PURGE_AND_MAIN is also named
 * in the template and in reannotate, for its colour and its question.
 */
const TASKS: [SampleTask, label: string][] = [
  ['REANNOTATE', 'Reannotate'],
  ['REANNOTATE_AND_CNV2', 'Reannotate AND rebuild CNV'],
  ['MAIN', 'Run or continue main analysis (WES or WGS or Panel or Trio...)'],
  ['PURGE_AND_MAIN', 'Delete ALL results run analysis from begining'],
  ['CNV_GATK_TSV', 'Gatk CNV'],
  ['HLA', 'guess HLA'],
  ['PINDEL', 'generate pindel'],
  ['SUBMIT_STATISTICS_HG38', 'update statistics'],
  ['STATUS', 'update status'],
  ['PHARM_REPORT', 'regenerate pharm report'],
  ['SNVSTORY', 'ethnicity report (snvstory)'],
  ['PCGR', 'pcgr'],
  ['MITOSALT', 'mitosalt'],
  ['ARCHIVE', 'archive'],
];

/** What can be started on a sample from the older page. */
@Component({
  selector: 'app-sample-tasks',
  host: { class: 'flex flex-col items-start gap-2' },
  template: `
    <h3 class="font-medium">Tasks:</h3>
    <div class="flex flex-wrap gap-1.5" [class.stale]="reannotate.isRunning()">
      @for (entry of tasks; track entry[0]) {
        <button
          type="button"
          class="btn h-auto min-h-7 max-w-full btn-sm"
          [class.text-error]="entry[0] === 'PURGE_AND_MAIN'"
          (click)="reannotate.run(entry[0])"
        >
          {{ entry[1] }}
        </button>
      }
    </div>
    <h3 class="mt-2 font-medium">Actions:</h3>
    <button type="button" class="btn btn-sm" (click)="createFastqLinks()">Create fastq links</button>
  `,
})
export class SampleTasks {
  private readonly apiService = inject(ApiService);
  private readonly dialogs = inject(DialogService);
  private readonly toastr = inject(ToastrService);

  readonly summary = input.required<SampleSummary>();

  protected readonly tasks = TASKS;

  protected readonly reannotate = action(async (task: SampleTask) => {
    const { publicId, name } = this.summary();
    // A refusal returns before any request is made; the other tasks start without a question.
    if (task === 'PURGE_AND_MAIN' && !confirm(`Are you sure? This deletes ALL results of "${name}".`)) return;
    // With both handlers in one then, the second sees only a failed request, not an error from the
    // first. It also settles the failure here, so the action ends normally and the toast is the
    // report.
    await firstValueFrom(this.apiService.sampleTaskReannotate(publicId, task)).then(
      () => alert('Roger that! Come back tomorrow.'),
      (failure: unknown) => this.toastr.error(causeText(failure), 'The task was not started'),
    );
  });

  protected async createFastqLinks(): Promise<void> {
    const { id: sampleId, publicId: samplePublicId, name: sampleName } = this.summary();
    // Imported on demand, so the dialog's code is loaded only when somebody asks for the links.
    const { FastqLinksDialogComponent } = await import('../../samples/fastq-links/fastq-links-dialog');
    await this.dialogs.open(FastqLinksDialogComponent, { sampleId, samplePublicId, sampleName });
  }
}
