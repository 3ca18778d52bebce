import { computed, inject, Injectable, resource } from '@angular/core';
import type { PublicUserData, UserProfile } from '#shared/api/profile';
import { inTurn } from '#shared/in-turn';
import { causeText } from '../../frame/api/failure-text';
import { ToastService } from '../../frame/dialogs/toast-service';
import { type Action, action } from '../../frame/loading/action';
import { isClash, toldBy } from '../../frame/loading/draft';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ProfileService } from '../profile/profile-service';

/**
 * The user's own two records, for the sections of the tab. A save sends a whole record, so saves take turns,
 * and each is built from the answer to the one before: else it would undo that one.
 */
@Injectable()
export class ProfileRecords {
  private readonly service = inject(ProfileService);
  private readonly account = inject(AppSignalStateService).account;
  private readonly inTurn = inTurn();
  private newest?: { profile: UserProfile; publicData: PublicUserData };

  readonly held = resource({
    params: computed(() => this.account()?.id),
    loader: async () => {
      const [profile, publicData] = await Promise.all([this.service.profile(), this.service.publicData()]);
      this.newest = { profile, publicData };
      return { profile, publicData };
    },
  });

  /** Each answer is held even when the other request fails, since the server holds it too. */
  save(changes: {
    profile?: (newest: UserProfile) => Partial<UserProfile>;
    publicData?: Partial<PublicUserData>;
  }): Promise<UserProfile> {
    return this.inTurn(async () => {
      const records = this.newest;
      if (!records) throw new Error('The profile is not loaded.');
      const { profile, publicData } = records;
      const outcomes = await Promise.allSettled([
        changes.profile &&
          this.service
            .saveProfile({ ...profile, ...changes.profile(profile), seen: ownFields(profile) })
            .then((saved) => (records.profile = saved)),
        changes.publicData &&
          this.service
            .savePublicData({ ...publicData, ...changes.publicData, seen: publicData })
            .then((saved) => (records.publicData = saved)),
      ]);
      if (records === this.newest && this.held.hasValue()) this.held.set({ ...records });
      for (const [index, outcome] of outcomes.entries()) {
        if (outcome.status === 'fulfilled') continue;
        // Another window of the user's has changed the same. Now it is known, and the next save replaces it.
        const record = index === 0 ? records.profile : records.publicData;
        Object.assign(record, toldBy(outcome.reason));
        throw outcome.reason;
      }
      return records.profile;
    });
  }
}

function ownFields({ name, newsletter, affiliations }: UserProfile) {
  return { name, newsletter, affiliations };
}

/** An action whose outcome is a notice. `work` gives the one of its success, if there is any. */
export function announcedSave<Args extends unknown[]>(
  work: (...args: Args) => Promise<string | void>,
  failed: string,
): Action<Args> {
  const toasts = inject(ToastService);
  return action(async (...args: Args) => {
    try {
      const message = await work(...args);
      if (message) toasts.open(null, { message, duration: 3000 });
    } catch (cause) {
      console.error(failed, cause);
      toasts.open(null, {
        message: isClash(cause) ? causeText(cause) : failed,
        duration: isClash(cause) ? 8000 : 4000,
      });
    }
  });
}
