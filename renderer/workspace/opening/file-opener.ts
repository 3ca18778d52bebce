import { inject, Injectable } from '@angular/core';
import type { ParamMap } from '@angular/router';
import { catchError, EMPTY } from 'rxjs';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { FileType, memberFor } from '#shared/enumerations';
import { IgvStore } from '../../genome/igv-store';
import { BedApi } from '../../local-files/imports/bed-api';
import { ParquetApi } from '../../local-files/imports/parquet-api';
import { VcfApi } from '../../local-files/imports/vcf-api';
import { EditorStoreCache } from '../editors/editor-store-cache';
import type { FileOrigin } from '../layout/editor-tab';
import { LayoutStore } from '../layout/layout-store';
import { WorkspaceStore } from '../record/workspace-store';
import { localImportEntry, localImportTab } from './local-import-entry';

/** A sample's file that another screen has named in the workspace's address. */
export interface OpenFileRequest {
  location: string;
  fileType: FileType;
  label?: string;
  origin: FileOrigin;
}

export function openFileRequest(query: ParamMap): OpenFileRequest | undefined {
  const location = query.get('openFile');
  const fileType = memberFor(FileType, query.get('openType'));
  if (!location || !fileType) return undefined;
  const fileCategory = (['input', 'result'] as const).find((category) => category === query.get('openFileCategory'));
  const origin = { fileCategory, fileRawId: query.get('openFileRawId') ?? undefined };
  return { location, fileType, label: query.get('openLabel') ?? undefined, origin };
}

/** Turns the files that reach a workspace from outside into tabs. */
@Injectable()
export class FileOpener {
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly layout = inject(LayoutStore);
  private readonly igvStore = inject(IgvStore);
  private readonly editorStores = inject(EditorStoreCache);
  private readonly importApis = { vcf: inject(VcfApi), bed: inject(BedApi), table: inject(ParquetApi) };

  openLocalFileTab(result: LocalFileOpenResult): void {
    const entry = localImportEntry(result);
    if (!entry) return;
    const { editorType, sourceId, fileLocation } = entry;
    const open = this.layout
      .openTabs()
      .find(
        (tab) =>
          tab.editorType === editorType &&
          (tab.sourceId === sourceId || (fileLocation && tab.fileLocation === fileLocation)),
      );

    if (open?.fileLocation || open?.localImportStatusUrl) {
      this.layout.activateTab(open.id);
      const openImportId = this.layout.localImports().get(open.sourceId ?? '')?.importId;
      if (entry.importId !== openImportId && entry.statusUrl !== open.localImportStatusUrl) {
        this.importApis[editorType]
          .deleteImport(entry.importId)
          .pipe(catchError(() => EMPTY))
          .subscribe();
      }
      return;
    }
    if (open) {
      // A tab that was restored from the address alone has no file behind it.
      this.editorStores.clearEditorStore(open.id);
      this.layout.closeTab(open.id);
    }
    this.layout.registerLocalImport(entry);
    this.layout.openTab(localImportTab(entry));
    this.layout.activeActivity.set('analysis');
    this.layout.hideSidebar();
    this.layout.hideRightPanel();
  }

  async attachAndOpen({ location, fileType, label, origin }: OpenFileRequest): Promise<void> {
    const workspaceId = this.workspaceStore.workspaceId();
    await this.workspaceStore.addFile({ location }, fileType, label);
    if (workspaceId !== this.workspaceStore.workspaceId()) return;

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
    this.layout.activeActivity.set('analysis');
    this.layout.sidebarVisible.set(true);
  }
}
