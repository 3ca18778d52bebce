import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import type { ChangedFiles, LocalFileOpenResult } from '#shared/desktop-api';
import { failureText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LASTING } from '../../frame/dialogs/toast-service';
import { UnsentTexts } from '../../frame/loading/unsent-texts';
import { LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { LeaveNotebookDialog } from './leave-notebook-dialog';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { NewPatientDialog } from './new-patient-dialog';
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
  private readonly importer = inject(LOCAL_FILE_IMPORTER);
  /** Settles once the workspace that is being entered is on screen. */
  private entering = Promise.resolve();
  private asking = Promise.resolve();

  /** Another patient's file never opens beside the notebook that the one before it has left on screen. */
  async handleDesktopLocalFileOpen(result: LocalFileOpenResult, isNewPatient = false): Promise<void> {
    const { canceled, error, samplePublicId, changed } = result;
    if (canceled) return;
    if (changed) {
      const shown = this.shownWorkspace();
      // Files that are named together are asked about one after the other.
      return (this.asking = this.asking.then(() => this.askWhose(changed, shown)));
    }
    if (error || !samplePublicId) {
      this.toastr.error(failureOf(result), FAILED);
      return;
    }

    // Reads that are named together with variants go beside them: the notebook is that of the variants.
    if (isFile(result) && !result.importId) await this.entered();
    const shown = this.shownWorkspace();
    if (shown !== undefined) {
      const isOthers = isNewPatient || result.othersNotebooks?.includes(shown);
      // It takes a file: a patient's SNV and CNV files and reads belong side by side.
      if (isFile(result) && !isOthers) return this.queue.push(result);
      const name = result.sampleName ?? result.fileName ?? 'What you have opened';
      if (this.unsentTexts.areAny() && !(await this.dialogs.open(LeaveNotebookDialog, name))) return;
    }
    await this.showInOwnWorkspace({ ...result, samplePublicId });
  }

  private async askWhose(changed: ChangedFiles, shown: string | undefined): Promise<void> {
    const isNew = await this.dialogs.open(NewPatientDialog, changed);
    if (isNew === undefined) return;
    try {
      const result = await this.importer.openChanged(changed, isNew);
      // By now the notebook on screen may be that of the new patient's first file.
      if (result) await this.handleDesktopLocalFileOpen(result, isNew && shown === this.shownWorkspace());
    } catch (failure) {
      this.toastr.error(failureText(failure, 'The file could not be opened.'), FAILED);
    }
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
    return this.shownWorkspace() !== undefined;
  }

  private shownWorkspace(): string | undefined {
    return /\/workspace\/([^/?]*)/.exec(this.router.url)?.[1];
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
