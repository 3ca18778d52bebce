/*
 * Lists the notifications of one tab, narrowed by severity and search text. The form writes into
 * `chosen`, and the shown list is computed from that, the active tab and the service's list, so a
 * change to one of them redraws it without a call. Filters and tab are separate state.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBell, lucideSearch } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { NotificationCard } from './notification-card';
import { NotificationsService, type NotificationView, type SeverityFilter } from './notifications-service';

/**
 * Both the starting value and what clearing returns to; `isFiltered` tests for the same two
 * values, so keep them in step.
 */
const NO_FILTERS: { severity: SeverityFilter; search: string } = { severity: 'ALL', search: '' };

@Component({
  selector: 'app-notifications-list',
  imports: [FormField, NgIcon, NotificationCard, ScreenState],
  viewProviders: [provideIcons({ lucideBell, lucideSearch })],
  host: { class: 'mx-auto flex w-full max-w-4xl flex-col gap-4 p-4 sm:p-6' },
  templateUrl: './notifications-list.component.html',
})
export class NotificationsListComponent {
  protected readonly service = inject(NotificationsService);

  protected readonly activeTab = signal<NotificationView>('INBOX');
  private readonly chosen = signal(NO_FILTERS);
  protected readonly filters = form(this.chosen);
  protected readonly isFiltered = computed(() => this.chosen().search !== '' || this.chosen().severity !== 'ALL');
  protected readonly mainPageNotifications = computed(() =>
    this.service.getFilteredNotifications(this.activeTab(), this.chosen().severity, this.chosen().search),
  );

  protected clearFilters(): void {
    // Setting the model also empties the form's fields. The active tab stays.
    this.chosen.set(NO_FILTERS);
  }
}
