/*
 * Gives a stored file's address in the form that the running platform can load. The desktop adds
 * its token to the backend's address, while the other resolver asks the API for a presigned one.
 * Both answer with an observable, so callers need not know which is in use.
 */
import { inject, Injectable, InjectionToken } from '@angular/core';
import { defer, map, type Observable, of } from 'rxjs';
import { ApiService } from '../api/api-service';
import type { FileCategory } from '../api/sample-records';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { withDesktopToken } from './desktop-token';

export interface FileUrlRequest {
  sampleId: string;
  fileCategory: FileCategory;
  fileLocation: string;
  fileRawId?: string;
}

/** Turns a stored file into an address that can be loaded. The address is a secret: never log it. */
export interface FileUrlResolver {
  resolveUrl(request: FileUrlRequest): Observable<string>;
}

export const FILE_URL_RESOLVER = new InjectionToken<FileUrlResolver>('FILE_URL_RESOLVER');

@Injectable()
export class DesktopFileUrlResolver implements FileUrlResolver {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly baseUrl = inject(API_BASE_URL);

  resolveUrl({ fileLocation }: FileUrlRequest): Observable<string> {
    // Only backend paths get the base address and the token. Others pass unchanged, and a missing
    // location becomes ''.
    if (!fileLocation?.startsWith('/api-x/')) return of(fileLocation || '');
    // Deferred, so the token is asked for at each subscription and not before.
    return defer(() => withDesktopToken(this.baseUrl + fileLocation, this.bridge));
  }
}

@Injectable()
export class PresignFileUrlResolver implements FileUrlResolver {
  private readonly api = inject(ApiService);

  resolveUrl({ sampleId, fileCategory, fileLocation, fileRawId }: FileUrlRequest): Observable<string> {
    return this.api.presignFile(sampleId, fileCategory, fileLocation, fileRawId).pipe(map(({ url }) => url));
  }
}
