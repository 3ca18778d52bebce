import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting, type TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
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
export function settle(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve));
}
