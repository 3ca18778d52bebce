/*
 * Checks how answers pass from a server render to the browser, when they stop being used, and how
 * a request gets signed. Each test plays both sides in turn by building the wrapper anew, so the
 * two share nothing but the `TransferState` given to both.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { PLATFORM_ID, type Provider, TransferState } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { answersText, endpoint } from '#shared/api/endpoint';
import { getGene } from '#shared/api/genes';
import { failureText } from './failure-text';
import { expectRequest, provideTestApi } from './api.fixture';
import { HttpClientWrapperService } from './http-client-wrapper-service';
import { REQUEST } from './ip-service';

function wrapperWith(...providers: Provider[]) {
  // The reset makes a new injector, so `expectRequest` and `verify` look at the requests of the
  // latest wrapper alone.
  TestBed.resetTestingModule().configureTestingModule({ providers: [provideTestApi(), providers] });
  return TestBed.inject(HttpClientWrapperService);
}

describe('HttpClientWrapperService', () => {
  it('hands the answer of a server render to the browser, until its first POST', async () => {
    const search = { endpoint: 'api-x/search', params: { q: 'TP53' } };
    const transferState = { provide: TransferState, useValue: new TransferState() };
    const visitor = {
      provide: REQUEST,
      useValue: { headers: { 'x-real-ip': ['192.0.2.1'], 'user-agent': 'a browser' } },
    };

    wrapperWith(transferState, visitor, { provide: PLATFORM_ID, useValue: 'server' }).get(search).subscribe();
    const onServer = expectRequest('GET', '/api-x/search');
    expect(['x-real-ip', 'x-user-agent'].map((name) => onServer.request.headers.get(name))).toEqual([
      '192.0.2.1',
      'a browser',
    ]);
    onServer.flush({ found: true });

    const inBrowser = wrapperWith(transferState);
    expect(await firstValueFrom(inBrowser.get(search))).toEqual({ found: true });
    // Nothing is open, which shows that the answer came out of the transfer state.
    TestBed.inject(HttpTestingController).verify();

    // No subscription is needed: the call itself invalidates the state, though the request would
    // be sent only on subscribing.
    inBrowser.post('api-x/visits');
    inBrowser.get(search).subscribe();
    // No `REQUEST` is bound on this side, so no visitor headers are added.
    expect(expectRequest('GET', '/api-x/search').request.headers.keys()).toEqual([]);
  });

  it('hands over the answer of a declared request too, until a declared change', async () => {
    const transferState = { provide: TransferState, useValue: new TransferState() };
    const request = { params: { key: 'HLA/A' } };
    wrapperWith(transferState, { provide: PLATFORM_ID, useValue: 'server' }).call(getGene, request).subscribe();
    expectRequest('GET', '/api-x/v1/genes/HLA%2FA').flush({ gene: { symbol: 'HLA-A' } });

    const inBrowser = wrapperWith(transferState);
    expect(await firstValueFrom(inBrowser.call(getGene, request))).toEqual({ gene: { symbol: 'HLA-A' } });

    // The answer is declared as text, yet the JSON of the failure must be decoded for
    // `failureText` to find its `detail`.
    const change = firstValueFrom(inBrowser.call(endpoint('PUT', '/note', { answer: answersText })));
    expectRequest('PUT', '/note').flush('{"detail":"Not now."}', { status: 409, statusText: 'Conflict' });
    expect(await change.catch((failure: unknown) => failureText(failure, ''))).toBe('Not now.');

    // The refused change has invalidated the state as well, so the gene is requested again, with
    // credentials by default.
    inBrowser.call(getGene, request).subscribe();
    expect(expectRequest('GET', '/api-x/v1/genes/HLA%2FA').request.withCredentials).toBe(true);
  });

  it('signs a request on demand', async () => {
    wrapperWith()
      .delete({ endpoint: 'a', params: { id: 1 }, appendToken: true })
      .subscribe();
    // Hashing is asynchronous, so the request is not open right after subscribing; `expectRequest`
    // throws, and is tried again, until it is.
    const { request } = await vi.waitFor(() => expectRequest('DELETE', '/a'));
    expect(request.params.toString()).toMatch(/^id=1&token=[0-9a-f]{16}&timestamp=\d{10}$/);
  });
});
