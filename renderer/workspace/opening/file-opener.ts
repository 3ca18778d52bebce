/*
 * Opens files in a workspace by two routes. openLocalFileTab takes the result of a local opening
 * and shows it as a track, as a new import tab or by returning to a tab that is already open; in
 * the last case keepOneImport settles in the background which of two imports survives.
 * attachAndOpen takes a request of the kind openFileRequest reads from the address, and attaches
 * the file before it opens it. Both act through the injected stores, and the class keeps no state
 * of its own.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { ErrorHandler, inject, Injectable } from '@angular/core';
import type { ParamMap } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { FileType, memberFor } from '#shared/enumerations';
import { explainedFailure } from '../../frame/api/failure-text';
import { BedApi } from '../../local-files/imports/bed-api';
import { isFinal } from '../../local-files/imports/import-status';
import { ParquetApi } from '../../local-files/imports/parquet-api';
import { VcfApi } from '../../local-files/imports/vcf-api';
import type { ArtifactItem, LocalImportEntry } from '../../notebook/layout/artifact-item';
import type { EditorTab, FileOrigin } from '../../notebook/layout/editor-tab';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { EditorStoreCache } from '../editors/editor-store-cache';
import { localImportEntry, localImportTab, localTrack } from './local-import-entry';

/** A sample's file that another screen has named in the workspace's address. */
export interface OpenFileRequest {
  location: string;
  fileType: FileType;
  label?: string;
  origin: FileOrigin;
}

/**
 * Reads the request from the address, or returns undefined if the location is missing or the type
 * is unknown. The other parameters are optional.
 */
export function openFileRequest(query: ParamMap): OpenFileRequest | undefined {
  const location = query.get('openFile');
  const fileType = memberFor(FileType, query.get('openType'));
  if (!location || !fileType) return undefined;
  // Looking the value up in the list lets just input and result through; other text becomes
  // undefined without failing the request.
  const fileCategory = (['input', 'result'] as const).find((category) => category === query.get('openFileCategory'));
  const origin = { fileCategory, fileRawId: query.get('openFileRawId') ?? undefined };
  return { location, fileType, label: query.get('openLabel') ?? undefined, origin };
}

/** Turns the files that reach a workspace from outside into tabs. */
@Injectable()
export class FileOpener {
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly layout = inject(LayoutStore);
  private readonly igvStore = inject(IgvStore);
  private readonly editorStores = inject(EditorStoreCache);
  private readonly errorHandler = inject(ErrorHandler);
  /**
   * Keyed by editor type, so an import entry finds its own service.
   */
  private readonly importApis = { vcf: inject(VcfApi), bed: inject(BedApi), table: inject(ParquetApi) };

  openLocalFileTab(result: LocalFileOpenResult): void {
    this.noticeNamesake(result);
    const track = localTrack(result);
    if (track) return this.showTrack(track);
    const entry = localImportEntry(result);
    if (!entry) return;
    const { editorType, sourceId, fileLocation } = entry;
    // A tab matches by source or by file, but within the same editor type. The test for a location
    // keeps two tabs without one from counting as the same file.
    const open = this.layout
      .openTabs()
      .find(
        (tab) =>
          tab.editorType === editorType &&
          (tab.sourceId === sourceId || (fileLocation && tab.fileLocation === fileLocation)),
      );

    // A tab that was restored from the address alone has no file behind it.
    if (!open?.fileLocation && !open?.localImportStatusUrl) return this.showImport(entry, open);

    // The user sees the tab at once; which import it keeps is settled afterwards.
    this.layout.activateTab(open.id);
    // The same status address means the same import, so there is nothing to choose between.
    if (entry.statusUrl !== open.localImportStatusUrl) void this.keepOneImport(open, entry);
  }

  async attachAndOpen({ location, fileType, label, origin }: OpenFileRequest): Promise<void> {
    // Remembered before the wait, to be compared once the file is attached.
    const workspaceId = this.workspaceStore.workspaceId();
    try {
      await this.workspaceStore.addFile({ location }, fileType, label);
    } catch (cause) {
      // A file that could not be attached opens no tab.
      return this.errorHandler.handleError(explainedFailure('The file could not be opened.', cause));
    }
    // The user may have moved to another workspace during the wait, and the tab would then open in
    // the wrong one.
    if (workspaceId !== this.workspaceStore.workspaceId()) return;

    // Aligned reads become a track in the IGV tab; other types get a tab by their location.
    if (fileType === 'BAM' || fileType === 'CRAM') {
      this.igvStore.addTrack({
        samplePublicId: this.workspaceStore.sampleId(),
        fileLocation: location,
        fileType,
        displayName: label ?? location,
        fileCategory: origin.fileCategory,
      });
      this.layout.openIgvTab();
    } else {
      this.layout.openFileByLocation(location, fileType, origin);
    }
    this.layout.showAnalysis();
  }

  /** From now on the header has to tell the notebook's sample from another one of its name. */
  private noticeNamesake({ samplePublicId }: LocalFileOpenResult): void {
    const own = this.workspaceStore.sampleId();
    // A failure is dropped here, because the file opens whether or not this context arrives.
    if (own && own !== samplePublicId) this.workspaceStore.loadSampleAnalysisContext(own).catch(() => undefined);
  }

  /** Reads of the sample that is shown may have been opened by themselves. */
  private showTrack(track: ArtifactItem): void {
    // The artifact already listed in the sidebar is preferred, so that the same source is not
    // opened as a second one.
    const listed = this.layout.sidebarArtifacts().find(({ sourceId }) => sourceId === track.sourceId);
    this.layout.openArtifactTab(listed ?? track);
    this.layout.activeActivity.set('analysis');
  }

  private showImport(entry: LocalImportEntry, replaced?: EditorTab): void {
    // The replaced tab goes first, together with the cached store under its id, before the new
    // import is registered and opened.
    if (replaced) {
      this.editorStores.clearEditorStore(replaced.id);
      this.layout.closeTab(replaced.id);
    }
    this.layout.registerLocalImport(entry);
    this.layout.openTab(localImportTab(entry));
    this.layout.activeActivity.set('analysis');
    this.layout.hideSidebar();
    this.layout.hideRightPanel();
  }

  /**
   * Two imports now exist for one file. If the backend has read the file anew, the second takes
   * over the tab; otherwise the second is deleted and the open tab stays as it is.
   */
  private async keepOneImport(open: EditorTab, second: LocalImportEntry): Promise<void> {
    // Checked after the wait, since the tab may have been closed meanwhile. In that case nothing
    // is reopened and the second import is deleted.
    if ((await this.isReadAnew(open, second)) && this.layout.openTabs().includes(open))
      return this.showImport(second, open);
    // Nothing on screen depends on this deletion, so its failure is ignored.
    this.importApis[second.editorType].deleteImport(second.importId).subscribe({ error: () => undefined });
  }

  /**
   * The backend starts over when the file has changed or its cache was cleared. The open tab would go on saying
   * "Loaded" above the rows of a mere preview, and its ticks would stand on other variants.
   */
  private async isReadAnew(
    open: EditorTab,
    { editorType, fileLocation, statusUrl }: LocalImportEntry,
  ): Promise<boolean> {
    // Taken before the request, so the comparison is with the state that was shown when the
    // question was asked.
    const shown = this.viewStore.statusOf(fileLocation);
    try {
      const current = await firstValueFrom(
        this.importApis[editorType].getStatus(open.localImportStatusUrl ?? statusUrl),
      );
      // Says yes when the shown import was finished and the start times differ: finished with a
      // start at 10:00 and now 10:05 is a new reading, 10:00 again is not. An unknown or
      // unfinished status counts as no.
      return shown != null && isFinal(shown) && current.startedAt !== shown.startedAt;
    } catch (failure) {
      // Gone means that the open tab's import no longer exists, so the second has to replace it.
      // Any other failure proves nothing, and the open tab is kept.
      return failure instanceof HttpErrorResponse && failure.status === HttpStatusCode.Gone;
    }
  }
}
