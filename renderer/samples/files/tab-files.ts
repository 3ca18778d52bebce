/*
 * Shows a sample's input files, the files still awaited and its attachments, and lets the user
 * upload, delete, download and dismiss. Three resources follow the sample's id and load again when
 * it changes. Actions that alter the input wait for the server first and then reload the lists
 * together with the sample, so what is shown comes from the server and not from a local guess. A
 * failed action throws an error that names the file.
 */
import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideDownload } from '@ng-icons/lucide';
import { firstValueFrom, map, of } from 'rxjs';
import { forgetAwaitedFile, listAwaitedFiles } from '#shared/api/awaited-files';
import { listAnalysesWith } from '#shared/api/sample-files';
import { lostFileText } from '#shared/lost-file-text';
import { ApiHttp } from '../../frame/api/api-http';
import { ApiService } from '../../frame/api/api-service';
import { explainedFailure } from '../../frame/api/failure-text';
import { downloadBlob } from '../../frame/browser/download-blob';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { driveImportProgress } from '../drive-import-progress';
import { formatBytes, type SampleFileEntry, toSampleFileEntry } from '../sample-file-entry';
import { FileUpload, startAfresh } from '../upload/file-upload';
import { FileBrowserComponent } from './file-browser';

/** The files of the sample that the page or the workspace around it shows. */
@Component({
  selector: 'app-tab-files',
  imports: [AppDatePipe, FileBrowserComponent, FileUpload, LoadState, NgIcon, Notice, Section],
  viewProviders: [provideIcons({ lucideDownload })],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './tab-files.component.html',
})
export class TabFiles {
  private readonly api = inject(ApiService);
  private readonly http = inject(ApiHttp);
  private readonly document = inject(DOCUMENT);
  protected readonly sample = inject(SamplePublicService);

  /**
   * An empty id becomes undefined, which leaves the resource idle: nothing is requested until a
   * sample is known.
   */
  protected readonly inputFiles = rxResource({
    params: () => this.sample.sampleId() || undefined,
    stream: ({ params: id }) => this.readInputFiles(id),
  });
  protected readonly awaitedFiles = rxResource({
    params: () => this.sample.sampleId() || undefined,
    stream: ({ params: id }) => this.readAwaitedFiles(id),
  });
  /**
   * Unlike the two above, this one runs without a sample as well and then yields an empty list.
   */
  protected readonly attachments = rxResource({
    params: this.sample.sampleId,
    stream: ({ params: id }) => (id ? this.api.listArtFiles(id) : of([])),
  });
  /** "art" for the attachments, "reads" for the input. */
  protected readonly destination = signal('art');

  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly startAfresh = startAfresh;
  protected readonly formatBytes = formatBytes;
  protected readonly progressOf = driveImportProgress;
  protected readonly whatHappened = lostFileText;

  constructor() {
    // Another tab may be sending them, and the sample's status is read again then, too.
    keepUpToDate({
      // The same reader serves the resource and the later refresh, so both give entries of the
      // same shape.
      shown: () => valueIn(this.inputFiles),
      read: () => this.readInputFiles(this.sample.sampleId()),
      // Setting the value replaces the list in place, without the loading state that a reload
      // would bring.
      show: (files) => this.inputFiles.set(files),
    });
    keepUpToDate({
      shown: () => valueIn(this.awaitedFiles),
      read: () => this.readAwaitedFiles(this.sample.sampleId()),
      show: (files) => this.awaitedFiles.set(files),
    });
  }

  /**
   * Asks the server which analyses use the file before it asks the user, since the question has to
   * name them. Ends without a change when the user declines.
   */
  protected async deleteInput({ rawId, name }: SampleFileEntry): Promise<void> {
    // The server knows an input file by this id alone. The comparison is with undefined, so an id
    // of 0 would still pass.
    if (rawId === undefined) return;
    // It must throw and not return: otherwise a failed lookup would run on to the question and the
    // deletion.
    const explain = (cause: unknown) => {
      throw explainedFailure(`"${name}" was not deleted.`, cause);
    };
    const params = { rawId: String(rawId) };
    const analyses = await firstValueFrom(this.http.call(listAnalysesWith, { params })).catch(explain);
    // With the analyses `A` and `B` the question ends in "Analyses that lose it, too: A, B."; with
    // none this part is left out.
    const further = analyses.length > 0 ? ` Analyses that lose it, too: ${analyses.join(', ')}.` : '';
    if (!confirm(`Delete input file "${name}"? This cannot be undone.${further}`)) return;
    // The lists are read again only when the removal has succeeded; a failure leaves this method
    // here and the rows as they are.
    await firstValueFrom(this.api.removeInputFile(rawId)).catch(explain);
    this.showChangedInput();
  }

  /**
   * Reads the whole file into memory before saving it, so nothing is saved when the request fails.
   */
  protected async downloadArt(name: string): Promise<void> {
    const bytes = await firstValueFrom(this.api.downloadArtFile(this.sample.sampleId(), name)).catch(
      (cause: unknown) => {
        throw explainedFailure(`"${name}" was not downloaded.`, cause);
      },
    );
    downloadBlob(this.document, bytes, name);
  }

  /**
   * An upload may have gone to the input or to the attachments, so both are read again.
   */
  onUploadComplete(): void {
    this.showChangedInput();
    reloadAfresh(this.attachments);
  }

  /**
   * Removes the note about a file that is awaited no longer. The sample's id and the name together
   * tell the server which one.
   */
  protected async forget(name: string): Promise<void> {
    const query = { id: this.sample.sampleId(), name };
    await firstValueFrom(this.http.call(forgetAwaitedFile, { query })).catch((cause: unknown) => {
      throw explainedFailure(`The note about "${name}" stays.`, cause);
    });
    this.showChangedInput();
  }

  private readInputFiles(id: string) {
    return this.api
      .analysisFiles(id)
      .pipe(map(({ inputFiles }) => inputFiles.map((file, place) => toSampleFileEntry(file, 'input', place))));
  }

  /**
   * Takes the id as an argument and does not read the signal, so the resource asks for the very id
   * it was started with.
   */
  private readAwaitedFiles(id: string) {
    return this.http.call(listAwaitedFiles, { query: { id } });
  }

  /** The sample's status depends on it, too. */
  private showChangedInput(): void {
    // Both lists go together: a file that arrives leaves the awaited ones and joins the input.
    reloadAfresh(this.inputFiles);
    reloadAfresh(this.awaitedFiles);
    void this.sample.readAgain();
  }
}
