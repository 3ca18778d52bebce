import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { BodyOf } from '#shared/api/outgoing';
import {
  getProfile,
  getPublicData,
  type PublicUserData,
  saveProfile,
  savePublicData,
  type UserProfile,
} from '#shared/api/profile';
import { ApiHttp } from '../../frame/api/api-http';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';

/** The two records that both the profile page and the profile settings edit. */
@Injectable({ providedIn: 'root' })
export class ProfileService {
  private readonly http = inject(ApiHttp);
  private readonly session = inject(AppSignalStateService);

  /** Without a public id, the user's own. */
  profile(publicId?: string): Promise<UserProfile> {
    return firstValueFrom(this.http.call(getProfile, { query: { id: publicId } }));
  }

  async saveProfile(body: BodyOf<typeof saveProfile>): Promise<UserProfile> {
    const saved = await firstValueFrom(this.http.call(saveProfile, { body }));
    // The header shows this name, and reports are signed with it. An impersonator's own stands before it.
    const user = this.session.user();
    const isRenamed = user?.displayName !== (saved.name.trim() || saved.login);
    if (user?.id === saved.id && isRenamed) void this.session.checkIfLogged();
    return saved;
  }

  publicData(): Promise<PublicUserData> {
    return firstValueFrom(this.http.call(getPublicData));
  }

  savePublicData(body: BodyOf<typeof savePublicData>): Promise<PublicUserData> {
    return firstValueFrom(this.http.call(savePublicData, { body }));
  }
}
