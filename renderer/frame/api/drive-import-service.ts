import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, type Observable, of, switchMap, takeWhile, timer } from 'rxjs';
import {
  deleteDriveGrant,
  type DriveGrant,
  type DriveImport,
  listDriveGrants,
  listDriveImports,
} from '#shared/api/drive';
import type { FileTransferState } from '#shared/enumerations';
import { APP_FEATURE_FLAGS } from '../boot/runtime-tokens';
import { ApiHttp } from './api-http';

const POLL_PERIOD_MS = 3000;
const PAGE_SIZE = 100;

// An import that waits for a retry or for its cancellation is neither terminal nor active.
export function isTerminalDriveImportStatus(status: FileTransferState): boolean {
  return status === 'SUCCEEDED' || status === 'FAILED' || status === 'CANCELLED';
}

export function isActiveDriveImportStatus(status: FileTransferState): boolean {
  return status === 'QUEUED' || status === 'TRANSFERRING' || status === 'REGISTERING';
}

@Injectable({ providedIn: 'root' })
export class DriveImportService {
  private readonly http = inject(ApiHttp);
  private readonly featureFlags = inject(APP_FEATURE_FLAGS);

  listGrants(): Promise<DriveGrant[]> {
    return firstValueFrom(this.http.call(listDriveGrants));
  }

  disconnect(grantId: string): Promise<void> {
    return firstValueFrom(this.http.call(deleteDriveGrant, { params: { grantId } }));
  }

  /** Follows the given imports until the server lists some of them and those have all ended. */
  watch(samplePublicId: string, importIds: readonly string[]): Observable<DriveImport[]> {
    return this.poll(samplePublicId).pipe(
      map((imports) => imports.filter(({ publicId }) => importIds.includes(publicId))),
      takeWhile(
        (imports) => imports.length === 0 || imports.some(({ status }) => !isTerminalDriveImportStatus(status)),
        true,
      ),
    );
  }

  /** Follows all imports of a sample for as long as one of them is active. */
  watchAll(samplePublicId: string): Observable<DriveImport[]> {
    return this.poll(samplePublicId).pipe(
      takeWhile((imports) => imports.some(({ status }) => isActiveDriveImportStatus(status)), true),
    );
  }

  private poll(samplePublicId: string): Observable<DriveImport[]> {
    if (!this.featureFlags.googleDriveImport) return of([]);
    const query = { samplePublicId, size: PAGE_SIZE };
    return timer(0, POLL_PERIOD_MS).pipe(
      switchMap(() => this.http.call(listDriveImports, { query })),
      map(({ content }) => content ?? []),
    );
  }
}
