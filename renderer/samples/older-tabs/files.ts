/*
 * Shows a sample's input and result files, with actions to download, open in IGV, upload and
 * remove. The list lives in the shared page state and is fetched whenever the route's sample id
 * changes or `refresh` is called. Downloads and IGV go through the file actions service, which
 * takes a file in its own entry form, while a removal calls the API directly and then fetches the
 * list again.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, DestroyRef, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { AnalysisFileRecord } from '#shared/sample';
import { ApiService } from '../../frame/api/api-service';
import { explainedFailure } from '../../frame/api/failure-text';
import type { FileCategory } from '../../frame/api/sample-records';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';
import { SampleFileActionsService } from '../files/sample-file-actions-service';
import { followSampleId } from '../follow-sample-id';
import { PageSampleState } from '../page-sample-state';
import { toSampleFileEntry } from '../sample-file-entry';
import { FileUpload, startAfresh } from '../upload/file-upload';
import { FilesizePipe } from './filesize-pipe';

/**
 * Keyed by file category: a "bedgraph" file can be opened as a result but not as an input.
 */
const IGV_EXTENSIONS = { input: ['bam', 'vcf', 'bed', 'cram'], result: ['bam', 'vcf', 'bed', 'cram', 'bedgraph'] };

@Component({
  selector: 'app-files',
  imports: [
    AppDatePipe,
    CdkMenu,
    CdkMenuItem,
    CdkMenuTrigger,
    FilesizePipe,
    FileUpload,
    LoadState,
    NgIcon,
    RouterLink,
    Section,
  ],
  viewProviders: [provideIcons({ lucideEllipsisVertical })],
  host: { class: 'flex flex-col gap-4' },
  styleUrl: './type-tints.css',
  templateUrl: './files.component.html',
})
export class FilesComponent {
  private readonly api = inject(ApiService);
  private readonly actions = inject(SampleFileActionsService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly state = inject(PageSampleState);

  /** Of the parent route. */
  readonly sampleId = input.required<string>();

  constructor() {
    // The id handed over is not needed, as `refresh` reads the same input.
    followSampleId(this.sampleId, () => this.refresh());
  }

  /**
   * A template reaches only members of its class, so the imported function is passed on through a
   * field.
   */
  protected readonly startAfresh = startAfresh;

  refresh(): void {
    this.state.fetchFiles(this.sampleId());
  }

  /**
   * A file without an extension is compared as empty text, which matches nothing in either list.
   */
  protected isForIgv({ extension = '' }: AnalysisFileRecord, category: FileCategory): boolean {
    return IGV_EXTENSIONS[category].includes(extension);
  }

  protected download(file: AnalysisFileRecord, category: FileCategory): Promise<void> {
    return this.actions.downloadFile(this.sampleId(), toSampleFileEntry(file, category, 0));
  }

  protected openInIgv(file: AnalysisFileRecord, category: FileCategory): Promise<void> {
    return this.actions.openInDesktopIgv(this.sampleId(), toSampleFileEntry(file, category, 0));
  }

  protected async removeReadsFile({ id, name }: AnalysisFileRecord): Promise<void> {
    // The API removes by id, so a record that has none is left alone without a message.
    if (id === undefined) return;
    // A failure is thrown on with the file's name in its text. That skips the refresh below, and
    // the list stays as it was.
    await firstValueFrom(this.api.removeInputFile(id)).catch((cause: unknown) => {
      throw explainedFailure(`"${name}" was not removed.`, cause);
    });
    // The store is shared: after this tab has gone, it may hold another sample's files.
    if (!this.destroyRef.destroyed) this.refresh();
  }
}
