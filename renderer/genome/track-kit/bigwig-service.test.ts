/*
 * Runs the real service with its file opener and reader library against a mocked `fetch`. The
 * tests look at what is sent, what is logged, and which sentence a track would show after a failed
 * read. They also check how long a missing file is remembered.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { BigwigService } from './bigwig-service';

const OURS = 'http://127.0.0.1:1/cloud/track.bw';

/**
 * `reply` is a function because the body of a `Response` can be read only once; each request gets
 * a fresh one.
 */
function setUp(reply: () => Response) {
  const bridge = { getBackendHeaders: async () => ({ [DESKTOP_TOKEN_HEADER]: 'se+cret' }) };
  TestBed.configureTestingModule({
    providers: [
      { provide: API_BASE_URL, useValue: 'http://127.0.0.1:1/cloud' },
      { provide: DESKTOP_BRIDGE, useValue: bridge },
    ],
  });
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => reply());
  // The service logs each failed read, so the spy both keeps the test output quiet and records
  // what was logged.
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  return { service: TestBed.inject(BigwigService), fetch, logged };
}

afterEach(() => vi.restoreAllMocks());

it('sends the token to our own backend only, and never logs it', async () => {
  // A server that ignores the range makes the library quote its address.
  const { service, fetch, logged } = setUp(() => new Response('x'.repeat(5000), { status: 203 }));
  await service.getValues(OURS, '1', 0, 9);
  // This address begins with the same text as the backend's, but has no slash right after it, so
  // it must not count as ours.
  await service.getValues('http://127.0.0.1:1/cloud.example/track.bw', '1', 0, 9);

  const sent = fetch.mock.calls.map(([url, init]) => [url, new Headers(init?.headers).get(DESKTOP_TOKEN_HEADER)]);
  // In the query the plus sign has to be encoded, since a bare one would be read as a space. The
  // header carries the token as it is.
  expect(sent).toEqual([
    [`${OURS}?token=se%2Bcret`, 'se+cret'],
    ['http://127.0.0.1:1/cloud.example/track.bw', null],
  ]);
  expect(logged).toHaveBeenCalledTimes(2);
  // The part of the token that is the same plain and encoded, so either form would be found.
  expect(logged.mock.calls.flat().join()).not.toContain('cret');
  expect(service.problemOf(OURS)).toBe('The file of this track could not be read.');
});

it("tells the service's sentence for a missing file, and asks again only after a while", async () => {
  const { service, fetch } = setUp(() => Response.json({ message: 'Not installed.' }, { status: 404 }));
  expect(await service.getValues(OURS, '1', 0, 9)).toEqual([]);
  expect(await service.getBigBedFeatures(OURS, '1', 5, 20)).toEqual([]);
  // The 404 is remembered by address, so the BigBed read that follows sends no request, though it
  // asks for another format.
  expect([service.problemOf(OURS), fetch.mock.calls.length]).toEqual(['Not installed.', 1]);

  // One second past the minute for which a missing file is remembered. The header read therefore
  // sends a second request, fails again and falls back to the bare header.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000);
  expect(await service.getBigBedHeaderInfo(OURS)).toEqual({ extraFieldNames: [], definedFieldCount: 3 });
  expect(fetch).toHaveBeenCalledTimes(2);
});
