/*
 * Connects a user to Google Drive, lets them pick files, and has the server import these into a
 * sample. The usual path is `connect` for a picker token, `pick` with it, `queueImports` for the
 * chosen files, then `watch` with the ids from that answer. Single requests come back as promises,
 * while progress is an observable that polls and completes by itself. The feature flag is read by
 * `isOffered` and by the polls; the other methods do not look at it.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, type Observable, of, switchMap, takeWhile, timer } from 'rxjs';
import * as api from '#shared/api/drive';
import type {
  DriveGrant,
  DriveImport,
  DriveImportQuota,
  DrivePickerToken,
  ImportDestination,
  PickedDriveFile,
} from '#shared/api/drive';
import type { FileTransferState } from '#shared/enumerations';
import { lazily } from '#shared/lazily';
import { APP_FEATURE_FLAGS } from '../boot/runtime-tokens';
import { askForCode } from '../google/google-consent';
import { pickFiles } from '../google/google-picker';
import { GoogleScriptLoader } from '../google/google-script-loader';
import { ApiHttp } from './api-http';

/**
 * A poll that takes longer than this is cancelled by the next one, so the period has to stay above
 * the time an answer usually needs.
 */
const POLL_PERIOD_MS = 3000;
/**
 * Each poll asks for a single page of this size and requests no further ones.
 */
const PAGE_SIZE = 100;

// An import that waits for a retry or for its cancellation is neither terminal nor active.
export function isTerminalDriveImportStatus(status: FileTransferState): boolean {
  return status === 'SUCCEEDED' || status === 'FAILED' || status === 'CANCELLED';
}

/**
 * Not the opposite of the terminal check: for RETRY_PENDING both are false, so `watchAll` ends on
 * it while `watch` goes on.
 */
export function isActiveDriveImportStatus(status: FileTransferState): boolean {
  return status === 'QUEUED' || status === 'TRANSFERRING' || status === 'REGISTERING';
}

@Injectable({ providedIn: 'root' })
export class DriveImportService {
  private readonly http = inject(ApiHttp);
  private readonly featureFlags = inject(APP_FEATURE_FLAGS);
  private readonly scripts = inject(GoogleScriptLoader);

  readonly config = lazily(() => firstValueFrom(this.http.call(api.getDriveConfig)));

  /** Whether screens offer Drive import. Never rejects. */
  async isOffered(): Promise<boolean> {
    if (!this.featureFlags.googleDriveImport) return false;
    // A failed config request counts as not offered here, whereas `connect` lets the same failure
    // reject.
    return (await this.config().catch(() => undefined))?.enabled ?? false;
  }

  listGrants(): Promise<DriveGrant[]> {
    return firstValueFrom(this.http.call(api.listDriveGrants));
  }

  disconnect(grantId: string): Promise<void> {
    return firstValueFrom(this.http.call(api.deleteDriveGrant, { params: { grantId } }));
  }

  grantPickerToken(grantId: string): Promise<DrivePickerToken> {
    return firstValueFrom(this.http.call(api.issuePickerToken, { params: { grantId }, body: {} }));
  }

  /** By a remembered grant, or else by Google's consent popup. With `remember` the server keeps the new grant. */
  async connect(remember = false): Promise<DrivePickerToken> {
    const config = await this.config();
    if (!config.enabled) throw new Error(api.DRIVE_NOT_CONFIGURED);
    // Failing to list the grants, or to get a token for the last one, is treated like having no
    // grant: the consent popup follows.
    const remembered = await this.tokenOfLastGrant().catch(() => undefined);
    if (remembered) return remembered;

    await this.scripts.loadGsi();
    // The server's `state` goes into the popup and back with the code, so the authorization must
    // be started before the popup opens and its value passed on unchanged.
    const { state } = await firstValueFrom(this.http.call(api.startDriveAuthorization, { body: {} }));
    const code = await askForCode(config, state);
    return firstValueFrom(this.http.call(api.exchangeDriveCode, { body: { code, state, remember } }));
  }

  /** Empty when the user cancels. */
  async pick(pickerAccessToken: string): Promise<PickedDriveFile[]> {
    const config = await this.config();
    await this.scripts.loadPicker();
    return pickFiles(config, pickerAccessToken);
  }

  quota(): Promise<DriveImportQuota> {
    return firstValueFrom(this.http.call(api.getDriveImportQuota));
  }

  /** One import for each file, in their order. */
  queueImports(
    samplePublicId: string,
    grantId: string,
    files: PickedDriveFile[],
    force = false,
    destination: ImportDestination = 'READS',
  ): Promise<DriveImport[]> {
    const body = { samplePublicId, grantId, files, force, destination };
    return firstValueFrom(this.http.call(api.queueDriveImports, { body }));
  }

  cancel(id: string): Promise<void> {
    return firstValueFrom(this.http.call(api.cancelDriveImport, { params: { id } }));
  }

  /** Follow the answer's `publicId`, which may be a new one. */
  retry(id: string): Promise<DriveImport> {
    return firstValueFrom(this.http.call(api.retryDriveImport, { params: { id }, body: {} }));
  }

  /** Follows the given imports until the server lists some of them and those have all ended. */
  watch(samplePublicId: string, importIds: readonly string[]): Observable<DriveImport[]> {
    // An empty list keeps the poll going, since a newly queued import may not be listed yet. Ids
    // that are still missing do not hold it open once the listed ones have ended: with `a` FAILED
    // and `b` unlisted, it completes. The `true` lets the list that ends the stream through first,
    // so subscribers see the final statuses.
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
    // An empty list has nothing active, so a sample without imports yields one empty list and
    // completes.
    return this.poll(samplePublicId).pipe(
      takeWhile((imports) => imports.some(({ status }) => isActiveDriveImportStatus(status)), true),
    );
  }

  private async tokenOfLastGrant(): Promise<DrivePickerToken | undefined> {
    // The last grant in the server's order; with no grants this is undefined, and no token is
    // requested.
    const grant = (await this.listGrants()).at(-1);
    return grant && this.grantPickerToken(grant.grantId);
  }

  private poll(samplePublicId: string): Observable<DriveImport[]> {
    if (!this.featureFlags.googleDriveImport) return of([]);
    const query = { samplePublicId, size: PAGE_SIZE };
    // The first request goes out without waiting for a period. `switchMap` drops a request still
    // open at the next tick, so an old answer cannot arrive after a newer one.
    return timer(0, POLL_PERIOD_MS).pipe(
      switchMap(() => this.http.call(api.listDriveImports, { query })),
      map(({ content }) => content ?? []),
    );
  }
}
