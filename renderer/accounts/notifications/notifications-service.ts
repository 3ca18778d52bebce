/*
 * Holds the notifications in one signal, from which the unread list, the counts and the filtered
 * views are computed. Changes replace the array instead of editing it, since a signal tells its
 * readers only of a new value. Fetching merely notes the time and writes a log line, at most once
 * per interval unless forced.
 */
import { computed, Injectable, signal } from '@angular/core';
import type { AppNotification, NotificationSeverity } from './app-notification';
import { randomNotification, SAMPLE_NOTIFICATIONS } from './sample-notifications';

export type NotificationView = 'INBOX' | 'ARCHIVED';
export type SeverityFilter = NotificationSeverity | 'ALL';

export const FETCH_INTERVAL_MS = 5 * 60_000;

/** Holds its list in memory: it asks no server, and a reload brings the samples back. */
@Injectable({ providedIn: 'root' })
export class NotificationsService {
  readonly notifications = signal(SAMPLE_NOTIFICATIONS);
  readonly lastFetchTime = signal<Date | undefined>(undefined);

  readonly getNotifications = this.notifications.asReadonly();
  /**
   * Goes through the inbox view, so archived notifications never count as unread, and the result
   * is sorted too.
   */
  readonly getUnreadNotifications = computed(() =>
    this.getFilteredNotifications('INBOX', 'ALL', '').filter(({ status }) => status === 'UNREAD'),
  );
  readonly unreadCount = computed(() => this.getUnreadNotifications().length);
  readonly totalCount = computed(() => this.notifications().length);

  /** Newest first. */
  getFilteredNotifications(view: NotificationView, severity: SeverityFilter, search: string): AppNotification[] {
    // A blank search becomes the empty string, which every text includes. Otherwise spaces count:
    // " file" does not match "File sharing failed".
    const wanted = search.trim() && search.toLowerCase();
    return this.notifications()
      .filter((one) => one.isArchived === (view !== 'INBOX') && (severity === 'ALL' || one.severity === severity))
      .filter(({ title, message, type }) =>
        [title.en, message.en, type].some((text) => text.toLowerCase().includes(wanted)),
      )
      .toSorted((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt));
  }

  getNotificationById(id: string): AppNotification | undefined {
    return this.notifications().find(({ _id }) => _id === id);
  }

  markAsRead(id: string): void {
    this.change(id, { status: 'READ' });
  }

  markAllAsRead(): void {
    this.notifications.update((all) => all.map((one) => (one.status === 'READ' ? one : { ...one, status: 'READ' })));
  }

  archiveNotification(id: string): void {
    // Archiving also marks as read, and restoring leaves the status alone, so a restored
    // notification does not return as unread.
    this.change(id, { isArchived: true, status: 'READ' });
  }

  restoreNotification(id: string): void {
    this.change(id, { isArchived: false });
  }

  deleteNotification(id: string): void {
    this.notifications.update((all) => all.filter(({ _id }) => _id !== id));
  }

  simulateIncoming(): void {
    this.notifications.update((all) => [randomNotification(all), ...all]);
  }

  async fetchNotifications(force = false): Promise<void> {
    const [last, now] = [this.lastFetchTime(), new Date()];
    // Exactly five minutes after the last fetch is late enough, so a timer with the same interval
    // gets through.
    if (!force && last && now.getTime() - last.getTime() < FETCH_INTERVAL_MS) return;
    this.lastFetchTime.set(now);
    console.log('Fetched notifications at:', now.toLocaleTimeString());
  }

  async fetchUnreadCount(): Promise<number> {
    return this.unreadCount();
  }

  /** Pages count from 1, over the whole list as it is stored. */
  async fetchNotificationsPaginated(page: number, pageSize: number) {
    // Page 2 of size 4 over 6 entries has `end` 8: the slice from 4 to 8 holds 2 entries, and as 8
    // is not below 6 there are no more.
    const [total, end] = [this.totalCount(), page * pageSize];
    return { notifications: this.notifications().slice(end - pageSize, end), total, hasMore: end < total };
  }

  /**
   * Copies the entry that matches and keeps the other objects as they are. An unknown id alters no
   * entry.
   */
  private change(id: string, changes: Partial<AppNotification>): void {
    this.notifications.update((all) => all.map((one) => (one._id === id ? { ...one, ...changes } : one)));
  }
}
