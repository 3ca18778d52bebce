/*
 * Maps reading, setting and clearing the user's default views to one API call each. It keeps no
 * state; the caller has to subscribe and store the answer.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { clearDefaultViewPreset, getUserSettings, setDefaultViewPreset } from '#shared/api/presets';
import type { SemanticDescriptor } from '#shared/table-database';
import type { UserSettings } from '#shared/view-preset';
import { ApiHttp } from '../../frame/api/api-http';

/** Every request answers the complete settings. */
@Injectable({ providedIn: 'root' })
export class UserSettingsRepository {
  private readonly api = inject(ApiHttp);

  getUserSettings(): Observable<UserSettings> {
    return this.api.call(getUserSettings);
  }

  /**
   * The descriptor names the table type and the full name the preset that becomes its default.
   */
  setDefaultViewPreset(
    semanticDescriptor: SemanticDescriptor,
    selectedColumnsFullName: string,
  ): Observable<UserSettings> {
    return this.api.call(setDefaultViewPreset, { body: { semanticDescriptor, selectedColumnsFullName } });
  }

  /**
   * Needs no preset name, because the descriptor alone says which default goes.
   */
  clearDefaultViewPreset(semanticDescriptor: SemanticDescriptor): Observable<UserSettings> {
    return this.api.call(clearDefaultViewPreset, { body: { semanticDescriptor } });
  }
}
