import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { SemanticDescriptor } from '#shared/table-database';
import type { UserSettings } from '#shared/view-preset';
import { ApiHttp } from '../../frame/api/api-http';

const RESOURCE = '/api-x/v1/user-settings';

/** Every request answers the complete settings. */
@Injectable({ providedIn: 'root' })
export class UserSettingsRepository {
  private readonly api = inject(ApiHttp);

  getUserSettings(): Observable<UserSettings> {
    return this.api.get(RESOURCE);
  }

  setDefaultViewPreset(
    semanticDescriptor: SemanticDescriptor,
    selectedColumnsFullName: string,
  ): Observable<UserSettings> {
    return this.api.post(`${RESOURCE}/actions/set-default-view-preset`, {
      semanticDescriptor,
      selectedColumnsFullName,
    });
  }

  clearDefaultViewPreset(semanticDescriptor: SemanticDescriptor): Observable<UserSettings> {
    return this.api.post(`${RESOURCE}/actions/clear-default-view-preset`, { semanticDescriptor });
  }
}
