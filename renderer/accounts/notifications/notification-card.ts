/*
 * Draws one notification as a panel that can be expanded. The severity colours its left edge
 * through the same table that the severity icon reads, and an archived one is drawn paler. The
 * card keeps no copy of the notification: the shared service holds the list, and a changed entry
 * arrives through the input.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArchive, lucideArrowUpRight, lucideCheck, lucideChevronDown, lucideRotateCcw } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import type { AppNotification } from './app-notification';
import { NotificationsService } from './notifications-service';
import { RelativeTimePipe } from './relative-time-pipe';
import { SEVERITY_LOOKS, SeverityIcon } from './severity-icon';

@Component({
  selector: 'app-notification-card',
  imports: [NgIcon, RelativeTimePipe, RouterLink, SeverityIcon],
  viewProviders: [provideIcons({ lucideArchive, lucideArrowUpRight, lucideCheck, lucideChevronDown, lucideRotateCcw })],
  hostDirectives: [KeepFocus],
  host: {
    class: 'panel block overflow-clip border-l-4',
    '[class.opacity-80]': 'notification().isArchived',
    '[style.border-left-color]': 'edgeColor()',
  },
  templateUrl: './notification-card.component.html',
})
export class NotificationCard {
  protected readonly service = inject(NotificationsService);

  readonly notification = input.required<AppNotification>();

  /**
   * Kept in the card and not in the service, so a card that is created anew starts collapsed.
   */
  protected readonly expanded = signal(false);
  protected readonly edgeColor = computed(() => SEVERITY_LOOKS[this.notification().severity].color);
  /**
   * Pairs of label and value for the context. An empty value drops its pair, so a context without
   * a `reason` gives two pairs.
   */
  protected readonly facts = computed(() => {
    const { jobId, resourceType, reason } = this.notification().context;
    return Object.entries({ 'Job ID': jobId, 'Resource Type': resourceType, 'Reason code': reason }).filter(
      ([, value]) => value,
    );
  });
}
