/*
 * Checks that typed text is neither lost nor stored over another's unnoticed. The first test
 * dispatches `beforeunload` and sees whether it is cancelled; the second plays a service that
 * refuses a save whose `seen` differs from `stored`. Its steps build on each other through the one
 * draft, so their order matters.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { LeaveGuard } from '../browser/leave-guard';
import { sendText, UnsentTexts, write } from './unsent-texts';

/**
 * `dispatchEvent` answers false once a listener has prevented the default.
 */
const isHeldBack = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));

it('asks before the page goes while a text or some work would go with it', async () => {
  const summary = TestBed.inject(UnsentTexts).of('notebook', 'summary');
  write(summary, 'Stored', 'Stored');
  expect(isHeldBack()).toBe(false);
  // Without a third argument `seen` stays 'Stored', so the text now differs from it.
  write(summary, 'Stored, and more');
  expect(isHeldBack()).toBe(true);
  summary.set(null);
  expect(isHeldBack()).toBe(false);

  const work = Promise.withResolvers<void>();
  const watched = TestBed.inject(LeaveGuard).during(work.promise);
  expect(isHeldBack()).toBe(true);
  work.resolve();
  await watched;
  expect(isHeldBack()).toBe(false);
});

it('replaces the text of another only once the writer has been told of it', async () => {
  const draft = TestBed.inject(UnsentTexts).of('hypothesis');
  let stored = 'Theirs';
  const save = () =>
    sendText({
      draft,
      send: async ({ text, seen }) => {
        if (seen !== stored) throw new HttpErrorResponse({ status: 409, error: { now: { summary: stored || null } } });
        stored = text;
      },
      storedIn: (now) => now['summary'],
    });
  write(draft, 'Mine', 'Before');
  await expect(save()).rejects.toThrow();
  expect([draft()?.text, stored]).toEqual(['Mine', 'Theirs']);
  // An emptied text is told of as null, which counts as '' and is again a change to be refused
  // once.
  stored = '';
  await expect(save()).rejects.toThrow();
  await save();
  expect([draft(), stored]).toEqual([null, 'Mine']);

  write(draft, 'Mine, and more', 'Mine');
  const lost = sendText({
    draft,
    send: async ({ text }) => {
      stored = text;
      throw new HttpErrorResponse({ status: 0 });
    },
  });
  await expect(lost).rejects.toThrow();
  stored = 'Theirs';
  await expect(save()).rejects.toThrow();
  stored = 'Mine, and more';
  // The draft keeps 'Mine, and more' as perhaps stored. The refusal names just that, so `sendText`
  // sends again by itself and `save` does not fail.
  write(draft, 'Mine, corrected');
  await save();
  expect([draft(), stored]).toEqual([null, 'Mine, corrected']);
});
