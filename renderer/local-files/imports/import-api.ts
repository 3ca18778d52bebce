import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { deleteImport, getImportStatus, type ImportKind } from '#shared/api/imports';
import { addressOf } from '#shared/api/outgoing';
import type { LocalImportStatus } from '#shared/local-import';
import { ApiHttp } from '../../frame/api/api-http';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';

/** What the import resources of every kind of file have in common. */
export abstract class ImportApi {
  protected abstract readonly kind: ImportKind;

  protected readonly api = inject(ApiHttp);
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);

  getStatus(statusUrl: string): Observable<LocalImportStatus> {
    return this.http.get<LocalImportStatus>(this.absoluteUrl(statusUrl), { withCredentials: true });
  }

  deleteImport(id: string) {
    return this.api.call(deleteImport(this.kind), { params: { id } });
  }

  absoluteUrl(url: string): string {
    if (/^https?:\/\//.test(url)) return url;
    return this.baseUrl + (url.startsWith('/') ? url : `/${url}`);
  }

  /** For a tab that carries no status URL; null when the database is not an import of this kind. */
  statusUrlOf(databaseId: string): string | null {
    const prefix = `local-${this.kind}:`;
    const id = databaseId.startsWith(prefix) ? databaseId.slice(prefix.length) : '';
    return id ? addressOf(getImportStatus(this.kind), { params: { id } }) : null;
  }
}
