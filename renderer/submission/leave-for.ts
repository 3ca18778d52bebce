import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { WITHOUT_ASKING } from '../frame/browser/leave-guard';

/** Opens the next screen after a save or "Cancel", unless the user has left this one meanwhile or is on the way out. */
export function injectLeaveFor(): (commands: readonly (string | number)[]) => Promise<void> {
  const page = inject(DestroyRef);
  const router = inject(Router);
  return async (commands) => {
    if (!page.destroyed && !router.currentNavigation()) await router.navigate(commands, WITHOUT_ASKING);
  };
}
