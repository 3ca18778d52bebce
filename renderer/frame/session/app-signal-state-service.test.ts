/*
 * Follows one typed text through signing out, lost answers and changes of user. Each test starts
 * with user 1 signed in and the text written. Whether the text still counts is read from
 * `beforeunload`, and whether the page starts afresh from the calls of the fake page loader.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { answer, rendered } from '../../screen.fixture';
import { expectRequest, provideTestApi } from '../api/api.fixture';
import { PageLoader } from '../browser/page-loader';
import { UnsentTexts, write } from '../loading/unsent-texts';
import { AppSignalStateService } from './app-signal-state-service';

describe('what a user has typed', () => {
  const page = { reload: vi.fn(), load: vi.fn() };
  const isHeldBack = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
  let session: AppSignalStateService;

  beforeEach(async () => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({ providers: [provideTestApi(), { provide: PageLoader, useValue: page }] });
    session = TestBed.inject(AppSignalStateService);
    // Not awaited: the check ends only after the request below is answered.
    void session.checkIfLogged();
    await answer('GET', '/api-x/me', { id: 1, login: 'ada' });
    write(TestBed.inject(UnsentTexts).of('note'), 'Half a thought');
  });

  it('is asked about before the session ends, and once', async () => {
    const ask = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValueOnce(true);
    // The first question is answered with no, so `logout` returns before it sends anything.
    await session.logout();
    TestBed.inject(HttpTestingController).verify();
    expect([session.user()?.id, isHeldBack()]).toEqual([1, true]);

    void session.logout();
    await answer('POST', '/api-x/logout', {});
    expect(ask).toHaveBeenCalledTimes(2);
    // The text was let go before the reload, so the browser does not ask a second time.
    expect([page.reload.mock.calls.length, isHeldBack()]).toEqual([1, false]);
  });

  it('keeps its owner, who is asked for until somebody answers', async () => {
    const lose = async () => {
      expectRequest('GET', '/api-x/me').error(new ProgressEvent('error'));
      await rendered();
    };
    // A check asks once more after a lost answer, so it takes two losses to leave the user
    // unknown.
    void session.checkIfLogged();
    await lose();
    await lose();
    expect([session.user(), session.isUserUnknown()]).toEqual([undefined, true]);
    // An unknown user makes this a full check, whose second request is answered.
    void session.noticeChangedUser();
    await lose();
    await answer('GET', '/api-x/me', { id: 1, login: 'ada' });
    expect([session.user()?.id, session.isUserUnknown(), isHeldBack()]).toEqual([1, false, true]);
  });

  // Id 0 means nobody is signed in, yet the page still belongs to user 1. So user 1 finds the text
  // again, while user 2 causes the one load and the text is let go.
  it('is not there for the next user, but for the same one after another sign-in', async () => {
    for (const [id, loads] of [
      [0, 0],
      [1, 0],
      [2, 1],
    ] as const) {
      void session.checkIfLogged();
      await answer('GET', '/api-x/me', { id });
      expect([page.load.mock.calls.length, isHeldBack()]).toEqual([loads, loads === 0]);
    }
  });
});
