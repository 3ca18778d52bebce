import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { LocalImportStatus } from '#shared/local-import';
import { ApiHttp } from '../../frame/api/api-http';
import { path } from '../../frame/api/api-path';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';

/** What the import resources of every kind of file have in common. */
export abstract class ImportApi {
  protected abstract readonly resource: 'local-files' | 'local-beds' | 'local-parquets';
  protected abstract readonly databasePrefix: string;

  protected readonly api = inject(ApiHttp);
  private readonly http = inject(HttpClient);
  private readonly baseUrl = inject(API_BASE_URL);

  getStatus(statusUrl: string): Observable<LocalImportStatus> {
    return this.http.get<LocalImportStatus>(this.absoluteUrl(statusUrl), { withCredentials: true });
  }

  deleteImport(importId: string): Observable<unknown> {
    return this.api.delete(this.importPath(importId));
  }

  absoluteUrl(url: string): string {
    if (/^https?:\/\//.test(url)) return url;
    return this.baseUrl + (url.startsWith('/') ? url : `/${url}`);
  }

  /** For a tab that carries no status URL; null when the database is not an import of this kind. */
  statusUrlOf(databaseId: string): string | null {
    const id = databaseId.startsWith(this.databasePrefix) ? databaseId.slice(this.databasePrefix.length) : '';
    return id ? `${this.importPath(id)}/status` : null;
  }

  protected importPath(importId: string): string {
    return path`/api-x/v1/desktop/${this.resource}/imports/${importId}`;
  }
}
