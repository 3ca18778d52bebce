import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom } from 'rxjs';
import type { FileType } from '#shared/enumerations';
import { newestFirst } from '../../notebook/record/newest-first';
import { WorkspaceRemoteService } from '../../notebook/record/workspace-remote-service';
import type { WorkspaceStore } from '../../notebook/record/workspace-store';
import { type SampleFileEntry, storagePathOf } from '../sample-file-entry';

type SampleFile = Pick<SampleFileEntry, 'name' | 'type' | 'fileRef' | 'fileCategory' | 'rawId'>;

/** Opens a sample's file in one of that sample's workspaces, by naming it in the workspace's address. */
@Injectable({ providedIn: 'root' })
export class SampleFileWorkspaceService {
  private readonly remote = inject(WorkspaceRemoteService);
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);

  fileTypeForExtension(extension: string): FileType | undefined {
    return (['PARQUET', 'PNG', 'HTML'] as const).find((type) => type === extension.toUpperCase());
  }

  fileTypeForFile(file: SampleFile): FileType | undefined {
    const isCoverage = (file.fileRef?.location || file.name).toLowerCase().endsWith('coverage-per-transcript.json.gz');
    return isCoverage ? 'JSON' : this.fileTypeForExtension(file.type);
  }

  isSupportedFile(file: SampleFile): boolean {
    return Boolean(file.fileRef?.location && this.fileTypeForFile(file));
  }

  igvFileType(extension: string): FileType | undefined {
    return (['BAM', 'CRAM'] as const).find((type) => type === extension.toUpperCase());
  }

  /** The sample's newest draft, or a new one. */
  async resolveDraftWorkspaceId(samplePublicId: string): Promise<string> {
    const { workspaces = [] } = await firstValueFrom(this.remote.listWorkspacesBySample(samplePublicId));
    const draft = newestFirst(workspaces).find(({ status }) => status === 'DRAFT');
    if (draft) {
      this.toastr.info('Opened existing workspace.');
      return draft.id;
    }
    const created = await firstValueFrom(this.remote.createWorkspace({ samplePublicId }));
    // An empty notebook would look like lost work. The list leaves out those that are archived.
    const isListed = workspaces.some(({ status }) => status !== 'ARCHIVED');
    const earlier = isListed ? ' Earlier work is unchanged: choose it in the list at the top.' : '';
    this.toastr.info(`New workspace created for this sample.${earlier}`);
    return created.id;
  }

  openFileInWorkspace(sampleId: string, file: SampleFile, workspaceId?: string): Promise<void> {
    return this.open(sampleId, workspaceId, file, file.fileRef?.location, this.fileTypeForFile(file));
  }

  openFileInIgv(sampleId: string, file: SampleFile, workspaceId?: string): Promise<void> {
    // The workspace knows a file that was opened in place by its address: under its name it would stand there twice.
    const address = file.fileRef?.location;
    const location = address?.startsWith('/api-x/') ? address : storagePathOf(file);
    return this.open(sampleId, workspaceId, file, location, this.igvFileType(file.type));
  }

  private async open(
    sampleId: string,
    workspaceId: string | undefined,
    file: SampleFile,
    openFile: string | undefined,
    openType: FileType | undefined,
  ): Promise<void> {
    if (!openFile || !openType) return;
    await this.router.navigate(['/workspace', workspaceId ?? (await this.resolveDraftWorkspaceId(sampleId))], {
      queryParams: {
        openFile,
        openType,
        openLabel: file.fileRef?.displayName ?? file.name,
        openFileCategory: file.fileCategory,
        openFileRawId: file.rawId,
      },
    });
  }
}

/** The open workspace, if it is this sample's: a file list inside a workspace opens its files right there. */
export function workspaceIdForSample(store: WorkspaceStore | null | undefined, sampleId: string): string | undefined {
  return store?.sampleId() === sampleId ? (store.workspaceId() ?? undefined) : undefined;
}
