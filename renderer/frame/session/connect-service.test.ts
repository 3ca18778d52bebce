/*
 * Runs `ConnectService` on fake timers against a test API, with each request answered by hand.
 * `startWaiting` brings the service to the point where the first status request is open, and the
 * cases go on from there: approval, the ways a poll can end, and a late answer to a cancelled
 * attempt.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { answer } from '../../screen.fixture';
import { provideTestApi, takeRequests } from '../api/api.fixture';
import { ConnectService } from './connect-service';

const CONNECT = '/api-x/v1/desktop/account/connect';
const ADDRESS = 'https://portal/approve?code=1';

async function startWaiting(): Promise<ConnectService> {
  const service = TestBed.inject(ConnectService);
  service.startConnect();
  await answer('POST', `${CONNECT}/start`, { verificationUriComplete: ADDRESS });
  // The first poll comes 2000 ms after the start is answered, so this leaves one status request
  // waiting for its answer.
  await vi.advanceTimersByTimeAsync(2000);
  return service;
}

describe('ConnectService', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTestApi()] });
  });
  afterEach(() => void vi.useRealTimers());

  it('waits until the request is approved, then checks the session', async () => {
    const service = await startWaiting();
    await answer('GET', `${CONNECT}/status`, { status: 'pending' });
    expect([service.connecting(), service.verificationUriComplete()]).toEqual([true, ADDRESS]);

    await vi.advanceTimersByTimeAsync(2000);
    await answer('GET', `${CONNECT}/status`, { status: 'connected' });
    expect([service.connecting(), service.verificationUriComplete(), service.error()]).toEqual([false, null, null]);
    expect(takeRequests('/me')).toHaveLength(1);
  });

  // The columns are the status body, the HTTP code, a part of the error text, the address left on
  // show and the number of links. Only the failed request (502) keeps the address, and only the
  // key limit brings links.
  it.each([
    [{ status: 'denied' }, 200, 'was denied', null, undefined],
    [{ status: 'expired' }, 200, 'code expired', null, undefined],
    [{ status: 'error', reason: 'api_key_limit_reached' }, 200, 'maximum number of API keys', null, 2],
    [{}, 502, 'Something went wrong', ADDRESS, undefined],
  ])('ends on %j (%i)', async (body, code, text, address, linkCount) => {
    const service = await startWaiting();
    await answer('GET', `${CONNECT}/status`, body, code);
    // Thirty poll intervals: a chain that had not ended would show up as a request below.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(takeRequests()).toEqual([]);
    expect(service.error()).toContain(text);
    expect([service.verificationUriComplete(), service.errorLinks()?.length]).toEqual([address, linkCount]);
  });

  it('does not let the answer to a cancelled attempt end the next one', async () => {
    const service = await startWaiting();
    // Taken out of the list while still open, so that it can be answered after the second attempt
    // has begun.
    const [late] = takeRequests('/status');
    service.cancel();
    // The next start waits for the withdrawal, so its request appears only once this is answered.
    await answer('POST', `${CONNECT}/cancel`, null);
    await startWaiting();
    late?.flush({ status: 'denied' });
    await answer('GET', `${CONNECT}/status`, { status: 'pending' });
    expect([service.connecting(), service.error()]).toEqual([true, null]);
  });
});
