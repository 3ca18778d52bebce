import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LASTING } from '../../frame/dialogs/toast-service';
import { UnsentTexts } from '../../frame/loading/unsent-texts';
import { LeaveNotebookDialog } from './leave-notebook-dialog';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { SampleFileWorkspaceService } from '../../samples/files/sample-file-workspace-service';

const FAILED = 'Local file import failed';
const MOST_NAMED = 5;

/** Shows what the host has opened outside the page: from a menu, the command line or a second launch. */
@Injectable({ providedIn: 'root' })
export class OpenedFileHandler {
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);
  private readonly queue = inject(LocalFileOpenQueue);
  private readonly workspaces = inject(SampleFileWorkspaceService);
  private readonly unsentTexts = inject(UnsentTexts);
  private readonly dialogs = inject(DialogService);
  /** Settles once the workspace that is being entered is on screen. */
  private entering = Promise.resolve();

  async handleDesktopLocalFileOpen(result: LocalFileOpenResult): Promise<void> {
    const { canceled, error, samplePublicId } = result;
    if (canceled) return;
    if (error || !samplePublicId) {
      this.toastr.error(failureOf(result), FAILED);
      return;
    }

    // Reads that are named together with variants go beside them: the notebook is that of the variants.
    if (isFile(result) && !result.importId) await this.entered();
    if (this.isWorkspaceShown()) {
      // It takes a file: a patient's SNV and CNV files and reads belong side by side.
      if (isFile(result)) return this.queue.push(result);
      const name = result.sampleName ?? 'What you have opened';
      if (this.unsentTexts.areAny() && !(await this.dialogs.open(LeaveNotebookDialog, name))) return;
    }
    await this.showInOwnWorkspace({ ...result, samplePublicId });
  }

  showInOwnWorkspace(result: LocalFileOpenResult & { samplePublicId: string }): Promise<void> {
    this.warnOfFolder(result);
    const entering = this.enterWorkspace(result);
    this.entering = entering.catch(() => undefined);
    return entering;
  }

  private async enterWorkspace(result: LocalFileOpenResult & { samplePublicId: string }): Promise<void> {
    const { samplePublicId, editorType, sourceId } = result;
    const workspaceId = result.workspaceId || (await this.workspaces.resolveDraftWorkspaceId(samplePublicId));
    // Only now: after a failed look-up the file would wait for the next workspace, which may be another patient's.
    if (isFile(result)) this.queue.push(result);
    // During the look-up another file's workspace may have been entered. Leaving it would close that file.
    if (isFile(result) && !result.workspaceId && this.isWorkspaceShown()) return;
    await this.router.navigate(['/workspace', workspaceId, ...(editorType && sourceId ? [editorType, sourceId] : [])]);
  }

  private async entered(): Promise<void> {
    let last;
    while (last !== this.entering) await (last = this.entering);
  }

  private isWorkspaceShown(): boolean {
    return this.router.url.includes('/workspace/');
  }

  private warnOfFolder({ sampleName, unreadEntries = [], lacksGenomicFile }: LocalFileOpenResult): void {
    if (lacksGenomicFile) this.toastr.warning('This folder has no genomic file.', `"${sampleName}"`, LASTING);
    if (unreadEntries.length === 0) return;
    const named = unreadEntries.slice(0, MOST_NAMED).map((name) => `"${name}"`);
    const more = unreadEntries.length - named.length;
    const leftOut = named.join(', ') + (more > 0 ? ` and ${more} more` : '');
    this.toastr.warning(
      `Left out, because it cannot be read or is a link to another folder: ${leftOut}.`,
      `"${sampleName}" is not complete`,
      LASTING,
    );
  }
}

/** Only a folder has neither, and its sample's own workspace shows it. */
const isFile = ({ importId, sourceId }: LocalFileOpenResult) => Boolean(importId || sourceId);

/** Several files can fail at once and for one reason. Their names may be equal too, so that the path has to tell. */
function failureOf({ error, fileLocation }: LocalFileOpenResult): string {
  const reason = error || 'The backend did not return a sample id for the imported file.';
  return !error || !fileLocation || error.includes(fileLocation) ? reason : `${reason}\n${fileLocation}`;
}
