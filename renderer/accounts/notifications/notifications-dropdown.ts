/*
 * Shows the unread notifications in a panel and polls for new ones while the component exists. The
 * list and the time of the last fetch live in the shared service, so several bells agree and do
 * not fetch more often together than one would. The component itself holds only whether its panel
 * is open.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBell, lucideCheck, lucideCircleCheck, lucideX } from '@ng-icons/lucide';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { ClickOutsideDirective } from '../../frame/directives/click-outside';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { AppNotification } from './app-notification';
import { FETCH_INTERVAL_MS, NotificationsService } from './notifications-service';
import { RelativeTimePipe } from './relative-time-pipe';
import { SeverityIcon } from './severity-icon';

/** The bell of a page's header, which opens the unread notifications. */
@Component({
  selector: 'app-notifications-dropdown',
  imports: [ClickOutsideDirective, NgIcon, RelativeTimePipe, ScreenState, SeverityIcon],
  viewProviders: [provideIcons({ lucideBell, lucideCheck, lucideCircleCheck, lucideX })],
  templateUrl: './notifications-dropdown.component.html',
})
export class NotificationsDropdownComponent {
  private readonly router = inject(Router);
  protected readonly service = inject(NotificationsService);

  protected readonly isPanelOpen = signal(false);

  constructor() {
    // Outside a browser no timer is started, as nothing there would need the polling.
    if (!injectIsBrowser()) return;
    void this.service.fetchNotifications();
    const timer = setInterval(() => void this.service.fetchNotifications(), FETCH_INTERVAL_MS);
    // Without this the timer would outlive the component and keep polling for it.
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  protected onNotificationClick({ _id, links }: AppNotification): void {
    this.service.markAsRead(_id);
    // A notification without links gives undefined here, for which `leaveFor` takes its default
    // path.
    this.leaveFor(links[0]?.url);
  }

  protected leaveFor(path = '/notifications'): void {
    void this.router.navigateByUrl(path);
    this.isPanelOpen.set(false);
  }
}
