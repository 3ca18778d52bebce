/*
 * Checks the service directly and the list and bell through their rendered screens. The samples
 * get random creation times when their module loads, so the tests expect fixed ids and counts but
 * no fixed order of particular notifications. Four of the six samples start unread, which is where
 * the numbers on the screens come from.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { afterEach, expect, it, vi } from 'vitest';
import { mount } from '../../query/query.fixture';
import { all, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { NotificationsDropdownComponent } from './notifications-dropdown';
import { NotificationsListComponent } from './notifications-list';
import { NotificationsService } from './notifications-service';

/**
 * The wildcard route accepts any path, so links and navigation work without real pages.
 */
const router = () => provideRouter([{ path: '**', children: [] }]);

afterEach(() => {
  vi.restoreAllMocks();
  // The polling test fakes the clock, which must not reach the tests after it.
  vi.useRealTimers();
});

// "Quota" is found through the type, as the title of 104 does not contain it. "sunday" is in the
// message of 103 too, but that one is INFO and the severity leaves it out.
it.each([
  ['ALL', '  ', [101, 102, 103, 104, 105, 106]],
  ['ALL', 'Quota', [104]],
  ['ALL', ' file', []],
  ['WARNING', 'sunday', [104, 106]],
] as const)('finds the notifications of severity %s with "%s", newest first', (severity, search, numbers) => {
  const found = new NotificationsService().getFilteredNotifications('INBOX', severity, search);
  expect(found.map(({ _id }) => _id).toSorted()).toEqual(numbers.map((number) => `notif_${number}`));
  const times = found.map(({ createdAt }) => createdAt);
  // ISO strings of one format sort as text in order of time, so reversing them gives newest first.
  expect(times).toEqual(times.toSorted().toReversed());
});

it('draws a number again that is taken', () => {
  const service = new NotificationsService();
  // The first draw gives 101, which a sample has already. The next gives 0.5 of 100,000, hence
  // `notif_50000`; it is unread and raises the count from 4 to 5.
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.001015).mockReturnValue(0.5);
  service.simulateIncoming();
  expect([service.getNotifications()[0]?._id, service.unreadCount()]).toEqual(['notif_50000', 5]);
});

it.each([
  [1, 4, 4, true],
  [2, 4, 2, false],
  [1, 6, 6, false],
])('reads page %i of size %i', async (page, size, length, hasMore) => {
  const answer = await new NotificationsService().fetchNotificationsPaginated(page, size);
  expect(answer).toMatchObject({ notifications: { length }, total: 6, hasMore });
});

it('brings an archived card back collapsed and read, and keeps the search meanwhile', () => {
  mount(NotificationsListComponent, {}, [router()]);
  type('Search notifications', 'sharing');
  first('app-notification-card button').click();
  expect(first('app-notification-card a').getAttribute('href')).toBe('/jobs/j101');
  press('Archive');
  expect(buttons('Clear filters')).toHaveLength(1);

  press('Archived');
  first('[aria-expanded=false]').click();
  press('Restore to Inbox');
  expect(buttons('Clear filters')).toEqual([]);
  // Three and not four, because archiving 101 marked it as read and restoring did not undo that.
  press('Inbox 3');
  expect(all('[aria-expanded=false]')).toHaveLength(1);
  expect(textOf('app-notification-card .tag')).toEqual([]);
});

it('keeps the dropdown open while marking, and closes it for a row or a click elsewhere', async () => {
  mount(NotificationsDropdownComponent, {}, [router()]);
  press('Notifications, 4 unread');
  press('Mark as read');
  expect(textOf('h2')).toEqual(['Notifications (3 unread)']);

  document.body.click();
  expect(all('h2')).toEqual([]);

  press('Notifications, 3 unread');
  first('app-severity-icon').click();
  await rendered();
  // The random times decide which unread row comes first, so the pattern accepts any sample's job.
  expect([TestBed.inject(Router).url, all('h2')]).toEqual([expect.stringMatching(/^\/jobs\/j10\d$/), []]);

  press('Notifications, 2 unread');
  press('Mark all as read');
  expect([textOf('app-screen-state'), textOf('footer')]).toEqual([['No unread notifications'], ['View All']]);
});

it('polls while a dropdown exists, at most once in five minutes', () => {
  vi.useFakeTimers();
  const fetched = vi.spyOn(console, 'log').mockReturnValue();
  const fixture = TestBed.createComponent(NotificationsDropdownComponent);
  vi.advanceTimersByTime(300_000);
  fixture.destroy();
  // A second bell within the interval shares the service and its last fetch time, so it logs
  // nothing. The two calls are the first bell's start and its one tick.
  TestBed.createComponent(NotificationsDropdownComponent).destroy();
  vi.advanceTimersByTime(900_000);
  expect(fetched).toHaveBeenCalledTimes(2);
});
