import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { listManagedFiles } from '#shared/api/managed-files';
import type { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { ApiHttp } from '../frame/api/api-http';

/** The client of the files that users and organisations keep on the server. */
@Injectable({ providedIn: 'root' })
export class UploadedFilesService {
  private readonly http = inject(ApiHttp);

  /** Without an organisation, the user's personal files. */
  list(organizationId?: number, fileType?: ManagedFileType): Observable<ManagedFile[]> {
    return this.http.call(listManagedFiles, { query: { organizationId, fileType } });
  }
}
