/*
 * Derives the author of a change from the session, as a signal that follows sign-in and sign-out.
 */
import { computed, inject, type Signal } from '@angular/core';
import type { WorkspaceActor } from '#shared/workspace';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';

/** The signed-in user as the author of a change. */
export function injectActor(): Signal<WorkspaceActor> {
  const { user } = inject(AppSignalStateService);
  return computed(() => {
    const { publicId: userPublicId = '', displayName, login } = user() ?? {};
    // Without a public id the name is "Anonymous", even when a display name or login is present.
    return { userPublicId, displayName: (userPublicId && (displayName || login)) || 'Anonymous' };
  });
}
