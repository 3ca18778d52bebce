/*
 * Opens files and folders of the user's own computer. A first opening goes through the bridge;
 * reopening a known path, or opening one whose patient has been settled, goes straight to the
 * backend through `reopen`. On the web each method answers null, as the desktop's do without a
 * bridge.
 */
import { inject, Injectable, InjectionToken } from '@angular/core';
import { openLocalFile, openLocalFolder } from '#shared/api/local-files';
import type { BodyOf } from '#shared/api/outgoing';
import type { ChangedFiles, LocalFileOpenResult } from '#shared/desktop-api';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { backendFetch, describeFetchError } from './backend-fetch';

/** Null where local files cannot be opened. */
type Opening = Promise<LocalFileOpenResult | null>;

export interface LocalFileImporter {
  isAvailable(): boolean;
  openLocalGenomicFile(): Opening;
  openLocalFolder(): Opening;
  reopenLocalGenomicFile(path: string): Opening;
  reopenLocalFolder(path: string): Opening;
  /** Opens files that were in doubt, now that the user has said whose they are. */
  openChanged(changed: ChangedFiles, isNewPatient: boolean): Opening;
}

export const LOCAL_FILE_IMPORTER = new InjectionToken<LocalFileImporter>('LOCAL_FILE_IMPORTER');

@Injectable()
export class DesktopLocalFileImporter implements LocalFileImporter {
  private readonly bridge = inject(DESKTOP_BRIDGE);

  isAvailable(): boolean {
    return this.bridge !== null;
  }

  async openLocalGenomicFile(): Opening {
    // Null stands for a missing bridge; a cancelled choice is told by the result's own `canceled`.
    return this.bridge?.openLocalGenomicFile() ?? null;
  }

  async openLocalFolder(): Opening {
    return this.bridge?.openLocalFolder() ?? null;
  }

  reopenLocalGenomicFile(path: string): Opening {
    return this.reopen(openLocalFile, { path }, `Could not reopen "${path}"`);
  }

  reopenLocalFolder(path: string): Opening {
    return this.reopen(openLocalFolder, { path }, `Could not reopen folder "${path}"`);
  }

  openChanged({ kind, path, version }: ChangedFiles, isNew: boolean): Opening {
    // Any kind but 'folder' is opened as a file.
    const endpoint = kind === 'folder' ? openLocalFolder : openLocalFile;
    // `version` goes back as it came with the doubtful files, next to the user's answer about the
    // patient.
    return this.reopen(endpoint, { path, patient: { isNew, version } }, `Could not open "${path}"`);
  }

  /**
   * Shared by the openings that already have a path. `fallback` begins the error's message when
   * the backend's answer holds none.
   */
  private async reopen(
    endpoint: typeof openLocalFile | typeof openLocalFolder,
    body: BodyOf<typeof endpoint>,
    fallback: string,
  ): Opening {
    if (!this.bridge) return null;
    // `liftover` comes after the spread, so it is false whatever `body` holds.
    const answer = await backendFetch(this.bridge, endpoint.path, endpoint.method, { ...body, liftover: false });
    if (!answer.ok) throw new Error(await describeFetchError(answer, fallback));
    // No dialog was shown, so nothing was cancelled, unless the answer itself has a `canceled`,
    // which would win by coming later.
    return { canceled: false, ...(await answer.json()) };
  }
}

@Injectable()
export class WebLocalFileImporter implements LocalFileImporter {
  readonly isAvailable = () => false;
  readonly openLocalGenomicFile = async () => null;
  readonly openLocalFolder = async () => null;
  readonly reopenLocalGenomicFile = async () => null;
  readonly reopenLocalFolder = async () => null;
  readonly openChanged = async () => null;
}
