import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting, type TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { vi } from 'vitest';
import { API_BASE_URL } from '../boot/runtime-tokens';

/** An API that the test answers by hand, with paths as its addresses. */
export function provideTestApi() {
  return [provideHttpClient(), provideHttpClientTesting(), { provide: API_BASE_URL, useValue: '' }];
}

/** The one open request with this method and path, whatever its query. */
export function expectRequest(method: string, path: string): TestRequest {
  return TestBed.inject(HttpTestingController).expectOne(
    (request) => request.method === method && request.url === path,
  );
}

/** Lets the promises that wait on an answer run. */
export async function settle(): Promise<void> {
  await (vi.isFakeTimers() ? vi.advanceTimersByTimeAsync(0) : new Promise((resolve) => setTimeout(resolve)));
}

/** Takes the open requests whose path ends like this, leaving them unanswered. */
export function takeRequests(ending = '') {
  return TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(ending));
}
