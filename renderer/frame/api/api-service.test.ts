/*
 * Checks the requests that `ApiService` really sends, through `ApiHttp` and the shared endpoint
 * declarations, against Angular's fake HTTP backend. Besides the plain request lines it covers ids
 * that could leave their path, the attempt id that ties a repeated creation to the first one, and
 * the range read from response headers.
 */
import { HttpTestingController, type TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, type Observable } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import { ApiService } from './api-service';
import { expectRequest, provideTestApi } from './api.fixture';
import { causeText } from './failure-text';

describe('ApiService', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTestApi()] }));

  // A row holds the request line, the call, the serialized body and whether the cookie travels,
  // which is true if left out. The body "{}" shows that a null assignment is dropped, while
  // `patchAnalysis` sends its null on.
  it.each<[string, (api: ApiService) => Observable<unknown>, body: string | null, withCredentials?: boolean]>([
    ['PATCH /api-x/v1/analyses/..%2F..%2Flogout%3F/labels', (api) => api.patchAnalysisLabels('../../logout?'), '{}'],
    ['PATCH /api-x/v1/analyses/7/assignment', (api) => api.patchAnalysisAssignment(7, null), '{}'],
    ['PATCH /api-x/v1/analyze/7', (api) => api.patchAnalysis(7, { assignment: null }), '{"assignment":null}'],
    [
      'POST /api-x/v2/files/sample/s/presign/result/qc/a%20%231.txt',
      (api) => api.presignFile('s', 'result', 'qc/a #1.txt'),
      null,
    ],
    [
      'POST /api-x/v2/files/sample/s/presign/input/r%2F1/a.bam',
      (api) => api.presignFile('s', 'input', 'a.bam', 'r/1'),
      null,
    ],
    ['GET /api-events/events?sample=', (api) => api.events({ coarseOnly: false }), null],
    ['GET /api-x/v1/analyses/files/browse?id=7', (api) => api.browseAnalysisResultFiles(7, ''), null],
    ['GET /api-x/v1/genes/autocomplete?query=BR&maxResults=10', (api) => api.geneAutocomplete('BR'), null, false],
  ])('sends %s', (line, call, body, withCredentials = true) => {
    call(TestBed.inject(ApiService)).subscribe();
    // The condition accepts any request, so this also fails when a call sends none or more than
    // one.
    const { request } = TestBed.inject(HttpTestingController).expectOne(() => true);
    expect([`${request.method} ${request.urlWithParams}`, request.serializeBody(), request.withCredentials]).toEqual([
      line,
      body,
      withCredentials,
    ]);
  });

  it('refuses ids and locations that would climb out of their path', () => {
    const api = TestBed.inject(ApiService);
    // The path is put together at the call and not on subscription, so the error is thrown at once
    // and needs no subscriber.
    expect(() => api.removeInputFile('..')).toThrow('not a valid identifier');
    expect(() => api.presignFile('s', 'result', 'a/../../b')).toThrow('not a valid identifier');
  });

  it('names the same attempt when a new sample is asked for again after a failure, and another one after an answer', () => {
    const failures: string[] = [];
    const attempt = (respond: (request: TestRequest) => void) => {
      const sample = { analysisName: 'Sample_A', experimentType: 'VCF' } as const;
      TestBed.inject(ApiService)
        .createAnalysis(sample)
        .subscribe({ error: (cause) => failures.push(causeText(cause)) });
      const sent = expectRequest('POST', '/api-x/v1/analyze');
      respond(sent);
      return sent.request.headers.get(ATTEMPT_HEADER);
    };
    // A network error has status 0, which `makeSample` turns into the text about the lost answer.
    const lost = attempt((sent) => sent.error(new ProgressEvent('error')));
    expect(failures).toEqual([expect.stringContaining('makes no second one')]);
    // This takes the remembered id out of the map, and success puts nothing back. So the third
    // request, with the same entries, gets a new id.
    expect(attempt((sent) => sent.flush({ id: 1, publicId: 'a' }))).toBe(lost);
    expect(attempt((sent) => sent.flush({ id: 2, publicId: 'b' }))).not.toBe(lost);
  });

  it('places a reference sequence where the server says it starts', async () => {
    const sequence = firstValueFrom(TestBed.inject(ApiService).fetchReferenceSequence('1', 10, 13));
    expectRequest('GET', '/api-x/v1/reference-sequence?chr=1&start=10&end=13&genome=hg38').flush('ACG', {
      headers: { 'X-Start': '11' },
    });
    // The start comes from `X-Start`; the end stays as asked, as no `X-End` was sent. Without
    // `Content-Length` the length is 0, although three letters arrived.
    expect(await sequence).toEqual({ chr: '1', start: 11, end: 13, length: 0, sequence: 'ACG' });
  });
});
