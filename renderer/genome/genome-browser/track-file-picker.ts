/*
 * Lets the user collect track files across samples and hands them to whoever opened the dialog.
 * The active sample is the one the user chose, or else the one looked up from the initial id; a
 * change of it loads that sample's files from two backend sources or from the cache. The selection
 * is kept apart from the active sample, so switching does not lose it. When one source fails, the
 * list is shown but marked incomplete, and it is not cached.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFilePlus, lucideSearch, lucideX } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { DIALOG_REF, type DialogRef } from '../../frame/dialogs/dialog-ref';
import { LoadState } from '../../frame/loading/load-state';
import { Notice } from '../../frame/widgets/notice';
import { fileTypeIcon } from '../../notebook/layout/editor-icons';
import { WorkspaceRemoteService } from '../../notebook/record/workspace-remote-service';
import { SampleCaption } from '../../samples/sample-caption';
import { sampleSearch, type SampleSelection, toSampleSelection } from '../../samples/sample-search';
import { SamplesService } from '../../samples/samples-service';
import { badgeColor, badgeLabel } from './track-badge';
import { keyOf, leftOutText, type TrackFileEntry, trackFiles } from './track-files';

interface FileList {
  files: TrackFileEntry[];
  leftOut: string;
  /** False when one of its two sources could not be asked. */
  isWhole: boolean;
}

/** Chooses files of one or more samples for a genome browser. It changes nothing itself. */
@Component({
  selector: 'app-track-file-picker',
  imports: [LoadState, NgIcon, Notice, SampleCaption],
  viewProviders: [provideIcons({ lucideFilePlus, lucideSearch, lucideX })],
  host: { class: 'flex h-144 max-h-[calc(100dvh-3.25rem)] w-5xl max-w-full flex-col' },
  templateUrl: './track-file-picker.component.html',
})
export class TrackFilePickerComponent {
  private readonly api = inject(ApiService);
  private readonly samples = inject(SamplesService);
  private readonly workspaces = inject(WorkspaceRemoteService);
  readonly dialog = inject<DialogRef<undefined, TrackFileEntry[]>>(DIALOG_REF, { optional: true });

  readonly initialSamplePublicId = input<string>();

  /**
   * By public id, for the life of the picker. It holds only lists whose two sources both answered.
   */
  private readonly filesCache = new Map<string, FileList>();

  protected readonly badgeColor = badgeColor;
  protected readonly badgeLabel = badgeLabel;
  protected readonly fileTypeIcon = fileTypeIcon;
  protected readonly keyOf = keyOf;

  protected readonly search = sampleSearch();
  protected readonly pinnedSample = resource({
    params: this.initialSamplePublicId,
    // Not called while there is no initial id.
    loader: ({ params }) => this.lookUp(params),
  }).value;
  /** A sample that was chosen before the look-up came stays chosen. */
  protected readonly activeSample = linkedSignal<SampleSelection | undefined, SampleSelection | undefined>({
    source: this.pinnedSample,
    // Runs again when the look-up delivers. Without the earlier choice taken first, a late answer
    // would switch the user away from the sample just picked.
    computation: (pinned, chosen) => chosen?.value ?? pinned,
  });
  protected readonly activeSampleFiles = resource({
    params: this.activeSample,
    // A cached list spares both requests. A failure is not stored, so a reload asks again.
    loader: async ({ params }) => this.filesCache.get(params.publicId) ?? this.fetchFiles(params),
  });
  /**
   * Whole entries and not keys, because files of samples that are no longer shown must still be
   * handed over.
   */
  protected readonly selectedFiles = signal<TrackFileEntry[]>([]);
  protected readonly selectedKeys = computed(() => new Set(this.selectedFiles().map(keyOf)));

  protected toggle(file: TrackFileEntry): void {
    this.selectedFiles.update((files) => {
      const others = files.filter((one) => keyOf(one) !== keyOf(file));
      // If the filter took something out, the file was selected and is now removed; with equal
      // lengths it was not, and goes to the end. Entries are compared by key, since a reloaded
      // list holds new objects for the same files.
      return others.length < files.length ? others : [...files, file];
    });
  }

  private async lookUp(publicId: string): Promise<SampleSelection> {
    // This is a text search that may find other samples too, so the exact id is picked from the
    // page afterwards.
    const request = this.samples.listAnalyses({ q: publicId, page: 1, pageSize: 5, includeDeleted: false });
    // A failed look-up must not block the picker: the sample can be opened by its id alone.
    const page = await firstValueFrom(request).catch(() => undefined);
    return toSampleSelection(page?.analysis.find((row) => row.publicId === publicId) ?? { publicId, name: publicId });
  }

  private async fetchFiles(sample: SampleSelection): Promise<FileList> {
    // Settled and not `all`, so that one failed source does not discard the answer of the other.
    const [context, folder] = await Promise.allSettled([
      firstValueFrom(this.workspaces.getSampleAnalysisContext(sample.publicId)),
      firstValueFrom(this.api.browseAnalysisResultFiles(sample.publicId)),
    ]);
    const analyses = context.status === 'fulfilled' ? context.value : {};
    const files = trackFiles(sample, analyses, folder.status === 'fulfilled' ? folder.value.files : []);
    const failure = [context, folder].find((answer) => answer.status === 'rejected');
    // Files from one source are worth showing despite a failure of the other. With none, an empty
    // list would pass for a sample without files, so the first failure is thrown.
    if (failure && files.length === 0) throw failure.reason;
    const list = { files, leftOut: leftOutText(analyses), isWhole: !failure };
    // An incomplete list would otherwise stay for the life of the picker, even after the failed
    // source has recovered.
    if (list.isWhole) this.filesCache.set(sample.publicId, list);
    return list;
  }
}
