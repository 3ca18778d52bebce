import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { deleteManagedFile, downloadManagedFile, listManagedFiles, uploadManagedFile } from '#shared/api/managed-files';
import { addressOf } from '#shared/api/outgoing';
import type { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { ApiHttp } from '../frame/api/api-http';
import { API_BASE_URL } from '../frame/boot/runtime-tokens';

/** The client of the files that users and organisations keep on the server. */
@Injectable({ providedIn: 'root' })
export class UploadedFilesService {
  private readonly http = inject(ApiHttp);
  private readonly baseUrl = inject(API_BASE_URL);

  /** Without an organisation, the user's personal files. */
  list(organizationId?: number, fileType?: ManagedFileType): Observable<ManagedFile[]> {
    return this.http.call(listManagedFiles, { query: { organizationId, fileType } });
  }

  upload(fileType: ManagedFileType, file: File, organizationId?: number): Observable<ManagedFile> {
    return this.http.call(uploadManagedFile, { query: { organizationId }, body: { file, fileType } });
  }

  delete(id: string): Observable<void> {
    return this.http.call(deleteManagedFile, { params: { id } });
  }

  download(id: string): Observable<Blob> {
    return this.http.call(downloadManagedFile, { params: { id } });
  }

  /** A plain link to it carries no token on the desktop: screens save what `download` fetches. */
  downloadUrl(id: string): string {
    return this.baseUrl + addressOf(downloadManagedFile, { params: { id } });
  }
}
