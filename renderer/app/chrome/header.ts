/*
 * Backs the top bar, which brings together the search box, the notebook switcher and the user
 * menu. It takes its data from the shared session state and handles leaving an impersonated
 * account itself.
 */
import { Component, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideMenu, lucideSettings, lucideUser } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { failureText } from '../../frame/api/failure-text';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { PageLoader } from '../../frame/browser/page-loader';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { UserAvatarDropdown } from '../../frame/session/user-avatar-dropdown';
import { GlobalSearch } from './global-search';
import { NotebookSwitcher } from './notebook-switcher';
import { Wordmark } from './wordmark';

@Component({
  selector: 'app-header',
  imports: [GlobalSearch, NgIcon, NotebookSwitcher, RouterLink, UserAvatarDropdown, Wordmark],
  viewProviders: [provideIcons({ lucideMenu, lucideSettings, lucideUser })],
  templateUrl: './header.component.html',
})
export class HeaderComponent {
  private readonly pageLoader = inject(PageLoader);
  private readonly toastr = inject(ToastrService);
  protected readonly state = inject(AppSignalStateService);
  /**
   * The bridge token holds null outside the desktop host, so its presence tells the two apart.
   */
  protected readonly isDesktop = inject(DESKTOP_BRIDGE) !== null;

  readonly fullscreen = input(false);
  readonly toggleDrawer = output();

  protected stopImpersonation(): void {
    // The login page loads only after the session has confirmed the end. Both handlers sit in one
    // then(), so an error thrown while loading that page is not reported as a failed stop.
    this.state.stopImpersonation().then(
      () => this.pageLoader.load('/login'),
      (failure: unknown) => this.toastr.error(failureText(failure, 'Please try again.'), 'You are still impersonating'),
    );
  }
}
