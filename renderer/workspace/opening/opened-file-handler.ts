import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { UnsentTexts } from '../../frame/loading/unsent-texts';
import { LeaveNotebookDialog } from './leave-notebook-dialog';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { SampleFileWorkspaceService } from '../../samples/files/sample-file-workspace-service';

const FAILED = 'Local file import failed';

/** Shows what the host has opened outside the page: from a menu, the command line or a second launch. */
@Injectable({ providedIn: 'root' })
export class OpenedFileHandler {
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);
  private readonly queue = inject(LocalFileOpenQueue);
  private readonly workspaces = inject(SampleFileWorkspaceService);
  private readonly unsentTexts = inject(UnsentTexts);
  private readonly dialogs = inject(DialogService);

  async handleDesktopLocalFileOpen(result: LocalFileOpenResult): Promise<void> {
    const { canceled, error, samplePublicId, importId } = result;
    if (canceled) return;
    if (error || !samplePublicId) {
      this.toastr.error(error || 'The backend did not return a sample id for the imported file.', FAILED);
      return;
    }

    // The workspace on screen takes a file: a patient's SNV and CNV files belong side by side.
    if (importId && this.router.url.includes('/workspace/')) return this.queue.push(result);
    // A track's own workspace reads its address only when it is entered.
    if (result.sourceId && this.router.url.includes(`/workspace/${result.workspaceId}/`))
      return this.queue.push(result);
    if (this.router.url.includes('/workspace/') && this.unsentTexts.areAny()) {
      const name = result.sampleName ?? result.fileName ?? 'What you have opened';
      if (!(await this.dialogs.open(LeaveNotebookDialog, name))) return;
    }
    await this.showInOwnWorkspace({ ...result, samplePublicId });
  }

  async showInOwnWorkspace(result: LocalFileOpenResult & { samplePublicId: string }): Promise<void> {
    const { samplePublicId, importId, editorType, sourceId } = result;
    const workspaceId = result.workspaceId || (await this.workspaces.resolveDraftWorkspaceId(samplePublicId));
    // Only now: after a failed look-up the file would wait for the next workspace, which may be another patient's.
    if (importId) this.queue.push(result);
    await this.router.navigate(['/workspace', workspaceId, ...(editorType && sourceId ? [editorType, sourceId] : [])]);
  }
}
