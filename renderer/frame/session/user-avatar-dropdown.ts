/*
 * Backs the user menu, whose markup is in a template file of its own. The avatar letter and the
 * admin flag are derived from the session's user, so both follow a change of user without further
 * calls.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import type { ConnectedPosition } from '@angular/cdk/overlay';
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideLogIn, lucideLogOut } from '@ng-icons/lucide';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { AppSignalStateService } from './app-signal-state-service';
import { injectConnectDialog } from './connect-account-dialog';
import { isAdmin } from './roles';

/**
 * `below-right` hangs the menu 4 px under the trigger with their end edges flush. `right-above`
 * sets it 8 px beside the trigger with the bottoms level, so it grows upwards. `satisfies` keeps
 * the literal keys, which are the values `menuPosition` accepts.
 */
const POSITIONS = {
  'below-right': [{ originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top', offsetY: 4 }],
  'right-above': [{ originX: 'end', originY: 'bottom', overlayX: 'start', overlayY: 'bottom', offsetX: 8 }],
} satisfies Record<string, ConnectedPosition[]>;

@Component({
  selector: 'app-user-avatar-dropdown',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon, RouterLink],
  viewProviders: [provideIcons({ lucideChevronDown, lucideLogIn, lucideLogOut })],
  host: { class: 'flex shrink-0 justify-center' },
  templateUrl: './user-avatar-dropdown.component.html',
})
export class UserAvatarDropdown {
  protected readonly openConnectDialog = injectConnectDialog();
  protected readonly session = inject(AppSignalStateService);
  protected readonly isDesktop = inject(DESKTOP_BRIDGE) !== null;

  readonly menuPosition = input<keyof typeof POSITIONS>('below-right');

  protected readonly positions = computed(() => POSITIONS[this.menuPosition()]);
  protected readonly isUserAdmin = computed(() => isAdmin(this.session.user()));
  protected readonly firstLetter = computed(() => {
    // Destructuring a string takes its first whole character, so a surrogate pair is not split:
    // "anna" gives "A". With no user or an empty name there is no first character, and the default
    // `_` steps in.
    const [first = '_'] = this.session.user()?.name ?? '';
    return first.toUpperCase();
  });
  protected readonly adminPages = ['Accounts', 'Organizations', 'Misc', 'Jobs', 'Statistics'];
}
