/*
 * Drives the page through router addresses against a test API, and checks the request, the shown
 * response, the messages and the link made from the variant. `open` sets up the route and goes to
 * the address; the tests then answer or inspect the requests that follow.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { expect, it } from 'vitest';
import { getDesktopEnvironment } from '#shared/api/devices';
import { provideTestApi, takeRequests } from '../frame/api/api.fixture';
import { answeredRequest, first, press, rendered, textOf } from '../screen.fixture';
import { provideTestBridge } from '../frame/runtime/bridge.fixture';
import { PageApiShowcaseComponent } from './page-api-showcase';

const RESOURCE = '/api-public/v1/variant';

async function open(address: string): Promise<RouterTestingHarness> {
  const routes = [{ path: 'api-showcase', component: PageApiShowcaseComponent }];
  // The input binding is what carries the query parameters into the inputs of the page.
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideRouter(routes, withComponentInputBinding())],
  });
  return RouterTestingHarness.create(`/api-showcase${address}`);
}

const response = () => textOf('app-code-highlight:last-of-type code').at(-1);

it('asks for the variant of the address, and never shows an answer under another one', async () => {
  const harness = await open('?variant=chr17-43044295-G-A');
  const { params, withCredentials } = await answeredRequest('GET', RESOURCE, { gene: 'BRCA1' });
  // `chr17` loses its prefix, and hg38 is filled in because the address names no genome.
  expect(params.toString()).toBe('chr=17&pos=43044295&ref=G&alt=A&genome=hg38&allGenes=true');
  expect(withCredentials).toBe(false);
  expect(response()).toBe('{ "gene": "BRCA1" }');
  expect(first('a[actions]').getAttribute('href')).toBe('/variant/hg38/17-43044295-G-A');
  press('Python (plain)');

  // This address gets no answer, so BRCA1 could only be left over from the one before.
  await harness.navigateByUrl('/api-showcase?variant=1-5-A-C&genome=hg19');
  await rendered();
  expect(response()).not.toContain('BRCA1');
  // Without a second allele the variant fails before a request is made, and the request still open
  // for the last address must be cancelled.
  await harness.navigateByUrl('/api-showcase?variant=1-5-A');
  await rendered();
  expect(takeRequests().every(({ cancelled }) => cancelled)).toBe(true);
  expect(textOf('app-notice p')).toEqual(['Invalid variant format. Expected format: chr1-342342-A-C']);
  // The tab chosen before both navigations is still open, because the router reuses the component.
  expect(textOf('[role=tabpanel] h3')).toEqual(['Python Example']);
});

// A body without a message leads to the fixed text.
it.each([
  [{ message: 'Too many requests.' }, 'Too many requests.'],
  [null, 'API request failed'],
])('says that the request failed: %j', async (body, text) => {
  await open('?variant=1-5-A-C');
  await answeredRequest('GET', RESOURCE, body, 500);
  expect(textOf('app-notice p')).toEqual([text]);
});

it("on the desktop asks the page's own service, and writes the address at which it admits programs", async () => {
  // This has to come before `open`: providers add up over several calls, but can no longer be
  // added once the harness has been created.
  TestBed.configureTestingModule({ providers: [provideTestBridge()] });
  await open('?variant=1-5-A-C');
  await answeredRequest('GET', getDesktopEnvironment.path, { host: 'http://127.0.0.1:7186' });
  await answeredRequest('GET', RESOURCE, { gene: 'A' });
  expect(response()).toBe('{ "gene": "A" }');
  expect(textOf('[role=tabpanel] code').join()).toContain('"http://127.0.0.1:7186/cloud/api-public/v1/variant?chr=1&');
});

it('asks for nothing without a variant', async () => {
  await open('');
  await rendered();
  expect([takeRequests(), textOf('[role=tab]')]).toEqual([[], []]);
});
