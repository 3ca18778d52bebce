/*
 * Carries out the actions on a sample's file: download it, open it in a workspace, or show it in
 * IGV. Downloads and desktop IGV first have the storage path signed, then pass the resulting
 * address to the browser; their failures end in a toast. Workspace actions are handed to the
 * workspace service, whose promise goes back to the caller.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { downloadAddress } from './download-address';
import { igvCommandAddress } from '../../notebook/tracks/external-igv-service';
import { WorkspaceUserPreferencesStore } from '../../notebook/view/workspace-user-preferences-store';
import { type SampleFileEntry, storagePathOf } from '../sample-file-entry';
import { determineGenome, getIndexFilepath } from './igv-files';
import { SampleFileWorkspaceService } from './sample-file-workspace-service';
import { signFile } from './sign-file';

/** What the buttons of a file's row do. Only what happens in a workspace passes its failure on. */
@Injectable({ providedIn: 'root' })
export class SampleFileActionsService {
  private readonly api = inject(ApiService);
  private readonly workspaces = inject(SampleFileWorkspaceService);
  private readonly preferences = inject(WorkspaceUserPreferencesStore);
  private readonly toastr = inject(ToastrService);
  private readonly document = inject(DOCUMENT);

  isSupportedFile(file: SampleFileEntry): boolean {
    return this.workspaces.isSupportedFile(file);
  }

  isIgvFile(file: SampleFileEntry): boolean {
    // A file counts as one for IGV when its name has a known index ending, so `a.vcf.gz` passes
    // and `a.vcf` does not.
    return getIndexFilepath(file.name) !== undefined;
  }

  openInWorkspace(sampleId: string, file: SampleFileEntry, workspaceId?: string): Promise<void> {
    return this.workspaces.openFileInWorkspace(sampleId, file, workspaceId);
  }

  /**
   * Rejects when signing fails; the two methods below that use it catch that themselves.
   */
  presignDownloadUrl(sampleId: string, file: SampleFileEntry): Promise<string> {
    return signFile(this.api, sampleId, file);
  }

  async downloadFile(sampleId: string, file: SampleFileEntry): Promise<void> {
    const report = (title: string) => this.toastr.error('Could not prepare the download. Please try again.', title);
    try {
      // Signing may succeed and the download still fail later, outside this `try`. The callback
      // reports that case under the file's name.
      downloadAddress(this.document, await this.presignDownloadUrl(sampleId, file), () => report(file.name));
    } catch (failure) {
      console.error('Could not prepare the download', failure);
      report(causeText(failure, file.name));
    }
  }

  /**
   * The user's preference decides. A `workspaceId` matters only to the embedded viewer.
   */
  openInIgv(sampleId: string, file: SampleFileEntry, workspaceId?: string): Promise<void> {
    return this.preferences.useEmbeddedIgv()
      ? this.workspaces.openFileInIgv(sampleId, file, workspaceId)
      : this.openInDesktopIgv(sampleId, file);
  }

  async openInDesktopIgv(sampleId: string, file: SampleFileEntry): Promise<void> {
    try {
      const url = await this.presignDownloadUrl(sampleId, file);
      // The ending is added to the storage path, but may be found by the name: `7/content` named
      // `S1.bam` gives `7/content.bai`.
      const indexPath = getIndexFilepath(storagePathOf(file), file.name);
      // An index that cannot be signed is no reason to stop: the file is then opened without one.
      const index = indexPath && (await signFile(this.api, sampleId, file, indexPath).catch(() => undefined));
      const address = igvCommandAddress('load', { file: url, genome: determineGenome(file.name), index });
      this.document.defaultView?.open(address, '_blank', 'noopener');
    } catch (failure) {
      console.error('Could not prepare IGV link', failure);
      this.toastr.error('Could not prepare the IGV link. Please try again.', causeText(failure, ''));
    }
  }
}
