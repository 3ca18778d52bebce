/*
 * Checks when a brief notice goes away once another has followed it, and how names shrink to
 * initials.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { briefNotices } from './brief-notice';
import { initials } from './initials';

// Fake timers let the seconds pass at once; the real ones return after each test.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['itself', 'b', 'b', undefined],
  ['the same text', 'b', 'b', undefined],
  ['the same text', 'a', undefined, undefined],
  ['any notice', 'b', undefined, undefined],
] as const)('a notice whose time ends %s, followed by "%s" two seconds later', (timeEnds, later, after3s, after5s) => {
  // The function injects a DestroyRef, which throws outside an injection context.
  const notices = TestBed.runInInjectionContext(() => briefNotices(timeEnds));
  notices.show('a');
  vi.advanceTimersByTime(2000);
  notices.show(later);
  vi.advanceTimersByTime(1000);
  // Three seconds in, only the first notice's timer is due; the second's follows at five.
  expect(notices.text()).toBe(after3s);
  vi.advanceTimersByTime(2000);
  expect(notices.text()).toBe(after5s);
});

it.each([
  [undefined, '?'],
  ['', '?'],
  ['ada', 'A'],
  ['Bioinformatics  Team Alpha', 'BT'],
  ['Dr. Ada Lovelace', 'DA'],
])('the initials of "%s" are %s', (name, expected) => {
  expect(initials(name)).toBe(expected);
});
