/*
 * Checks when the progress streams of the Drive import service emit and end, with fake timers and
 * an API answered by hand. `follow` subscribes and records what arrives; `answer` then fires the
 * next timer and answers the request it caused. The sequence of `answer` calls in a test is
 * therefore the sequence of polls.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { DriveImport } from '#shared/api/drive';
import { APP_FEATURE_FLAGS, DESKTOP_FEATURE_FLAGS } from '../boot/runtime-tokens';
import { expectRequest, provideTestApi } from './api.fixture';
import { DriveImportService } from './drive-import-service';

function follow(stream: (service: DriveImportService) => Observable<DriveImport[]>) {
  const seen = { lists: new Array<string[]>(), ended: false };
  stream(TestBed.inject(DriveImportService)).subscribe({
    next: (imports) => seen.lists.push(imports.map(({ publicId }) => publicId)),
    complete: () => (seen.ended = true),
  });
  return seen;
}

/**
 * Taking the request off the open list lets a later poll find exactly one again, even while this
 * one is still unanswered.
 */
function nextPoll() {
  vi.advanceTimersToNextTimer();
  return expectRequest('GET', '/api-x/v1/drive-imports');
}

const answer = (statuses: Record<string, string>) =>
  nextPoll().flush({ content: Object.entries(statuses).map(([publicId, status]) => ({ publicId, status })) });

describe('DriveImportService', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTestApi()] });
  });
  afterEach(() => vi.useRealTimers());

  it('follows a sample until nothing is active, giving up a slow poll for the next', () => {
    const seen = follow((service) => service.watchAll('S1'));
    answer({ a: 'QUEUED' });
    const slow = nextPoll();
    expect(slow.request.params.toString()).toBe('samplePublicId=S1&size=100');
    // RETRY_PENDING is not active, so this list is still emitted and then ends the stream.
    answer({ a: 'SUCCEEDED', b: 'RETRY_PENDING' });
    expect(slow.cancelled).toBe(true);
    expect(seen).toEqual({ lists: [['a'], ['a', 'b']], ended: true });
  });

  it('follows chosen imports from before they are listed until those listed have ended', () => {
    const seen = follow((service) => service.watch('S1', ['a', 'b']));
    // The unchosen import is filtered out, and the empty list that remains keeps the stream going.
    answer({ other: 'SUCCEEDED' });
    answer({ a: 'RETRY_PENDING' });
    // `a` has ended, which is enough: `b` was never listed, and `other` does not count.
    answer({ a: 'FAILED', other: 'QUEUED' });
    expect(seen).toEqual({ lists: [[], ['a'], ['a']], ended: true });
  });

  it('asks nothing where Drive import is off', () => {
    TestBed.overrideProvider(APP_FEATURE_FLAGS, { useValue: DESKTOP_FEATURE_FLAGS });
    expect(follow((service) => service.watch('S1', ['a']))).toEqual({ lists: [[]], ended: true });
    TestBed.inject(HttpTestingController).verify();
  });
});
