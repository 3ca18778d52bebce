/*
 * Runs uploads against Angular's HTTP testing backend under fake timers, so that a test decides
 * when an answer comes and how long a silence lasts. `upload` starts one without waiting for it
 * and leaves its progress in `fractions` and its end in `outcome`; the tests then take the
 * requests with `next` or `open`, answer them and let time run with `pass`. The platform is
 * 'desktop', which sends files through `HttpClient` and not through `sendFromBrowser`.
 */
import { HttpEventType, type HttpRequest } from '@angular/common/http';
import { HttpTestingController, type TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { APP_RUNTIME_PLATFORM } from '../../frame/boot/runtime-tokens';
import { provideTestApi } from '../../frame/api/api.fixture';
import { FileUploadService, type UploadOptions } from './file-upload-service';

const S3 = '/api-x/v2/s3';
const PARTS = Array.from({ length: 10 }, (_, index) => `https://store.example/part/${index}`);
const OPENED = { uploadId: 'u', presignedUrls: PARTS, key: 'k', chunkSize: 10, contentType: 'x/y', multipart: true };

let fractions: number[];
let outcome: unknown;

/**
 * `match` also takes the requests off the controller's list, so a second call returns only those
 * started since.
 */
const open = () => TestBed.inject(HttpTestingController).match(() => true);
const refusal = (status: number) => ({ status, statusText: String(status) });

/** Lets promises and timers run for so long. */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

async function next(path: string): Promise<TestRequest> {
  // The complete call goes out only after the promises of the parts have settled, and `expectOne`
  // throws unless exactly one request matches.
  await pass();
  return TestBed.inject(HttpTestingController).expectOne(path);
}

function upload(options: Partial<UploadOptions> = {}, name = 'reads.bam'): void {
  const onProgress = (fraction: number) => fractions.push(fraction);
  // With a chunk size of 10 these 95 bytes make nine parts of 10 and a last one of 5.
  const file = new File(['x'.repeat(95)], name);
  outcome = 'open';
  TestBed.inject(FileUploadService)
    .uploadFile(file, { analysisId: 'S', uploadType: 'SAMPLE_INPUT', useS3: true, onProgress, ...options })
    .then(
      () => (outcome = 'done'),
      ({ message }: Error) => (outcome = message),
    );
}

beforeEach(() => {
  vi.useFakeTimers();
  // A fixed value keeps chance out of the retry waits, which are checked to the millisecond below.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  fractions = [];
  // The browser's own requests are tried against a real server, in the browser tests.
  TestBed.configureTestingModule({
    providers: [provideTestApi(), { provide: APP_RUNTIME_PLATFORM, useValue: 'desktop' }],
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('sends a file in parts, never more than four at once, and names them to the server in order', async () => {
  upload();
  const initiate = await next(`${S3}/initiate-upload`);
  const metadata = { analysisId: 'S' };
  const opening = { fileName: 'reads.bam', fileSize: 95, force: false, uploadType: 'SAMPLE_INPUT', metadata };
  expect([initiate.request.body, initiate.request.withCredentials]).toEqual([opening, true]);
  initiate.flush(OPENED);

  const sent: HttpRequest<unknown>[] = [];
  const running: TestRequest[] = [];
  // Each round answers one part, to make room for another, until ten requests were seen. What
  // still runs then is answered after the loop.
  while (sent.length < PARTS.length) {
    await pass();
    const started = open();
    running.push(...started);
    sent.push(...started.map(({ request }) => request));
    expect(running.length).toBeLessThanOrEqual(4);
    running.pop()?.flush('');
  }
  for (const part of running) part.flush('');
  expect(
    sent.map(({ url, method, body, withCredentials, headers }) => {
      return [url, method, body instanceof Blob && body.size, withCredentials, headers.get('Content-Type')];
    }),
  ).toEqual(PARTS.map((url, index) => [url, 'PUT', index === 9 ? 5 : 10, false, 'x/y']));

  const complete = await next(`${S3}/complete-upload`);
  // Indices count from 0 but part numbers from 1, so the server is told 1 to 10.
  const parts = PARTS.map((_, index) => ({ partNumber: index + 1 }));
  expect(complete.request.body).toEqual({ uploadId: 'u', parts, key: 'k', uploadType: 'SAMPLE_INPUT', metadata });
  complete.flush(null);
  await pass();
  expect(outcome).toBe('done');
});

it('sends a lost part again after 2, 4, 8, 16 and 30 seconds, and takes its progress back meanwhile', async () => {
  upload();
  (await next(`${S3}/initiate-upload`)).flush({
    ...OPENED,
    presignedUrls: PARTS.slice(0, 2),
    chunkSize: 50,
    multipart: false,
  });
  await pass();
  const [lost, sound] = open();
  sound?.flush('');
  // The other part ended without a progress event and still counts as 0, so the mean is (0.5 + 0)
  // / 2 = 0.25.
  lost?.event({ type: HttpEventType.UploadProgress, loaded: 25, total: 50 });
  lost?.flush('', refusal(503));
  // The wait doubles from 2 seconds, and the fifth, which would be 32, is capped at 30. The sixth
  // and last attempt succeeds.
  for (const seconds of [2, 4, 8, 16, 30]) {
    await pass(seconds * 1000 - 1);
    expect(open()).toEqual([]);
    await pass(1);
    const [again] = open();
    if (seconds === 30) again?.flush('');
    else again?.error(new ProgressEvent('error'));
  }
  expect(fractions).toContain(0.25);
  // Both parts report 0 when they first start, so only a 0 after the 0.25 shows progress taken
  // back.
  expect(fractions.slice(fractions.indexOf(0.25))).toContain(0);
  expect((await next(`${S3}/complete-upload`)).request.body).toMatchObject({ parts: [] });
});

it.each([
  [{ error: 'No room left.' }, 400, 'No room left.'],
  [{ detail: 'Not yours.' }, 404, 'Not yours.'],
  [{ ...OPENED, presignedUrls: [] }, 200, 'Failed to get presigned URLs.'],
])('does not ask again for what the server refuses for good: %j', async (body, status, message) => {
  upload();
  (await next(`${S3}/initiate-upload`)).flush(body, refusal(status));
  // Longer than the longest retry wait of 30 seconds, so a repeated request would show up.
  await pass(60_000);
  expect([outcome, open()]).toEqual([message, []]);
});

it('gives a silent part up after 30 seconds, and the upload after the sixth time', async () => {
  upload();
  (await next(`${S3}/initiate-upload`)).flush({ ...OPENED, presignedUrls: PARTS.slice(0, 1) });
  // Six attempts of 30 silent seconds each, and between them waits of 2 + 4 + 8 + 16 + 30 = 60
  // seconds.
  await pass(6 * 30_000 + 60_000);
  expect(open().every(({ cancelled }) => cancelled)).toBe(true);
  expect(outcome).toBe('Part 0 stalled: no progress for 30000ms');
});

it('sends a form to the service itself, with the file first, and an attachment always so', async () => {
  const formOf = ({ request: { body } }: TestRequest) =>
    body instanceof FormData ? [...body].map(([key, value]) => [key, value instanceof File ? value.name : value]) : [];
  upload({ useS3: false, force: true, deduplicate: false }, 'Łódź.bam');
  const input = await next('/api-x/v1/files');
  expect(formOf(input)).toEqual([
    ['file', 'Łódź.bam'],
    ['analysisPublicId', 'S'],
    ['uploadType', 'SAMPLE_INPUT'],
    ['force', 'true'],
    ['deduplicate', 'false'],
  ]);
  input.flush('{"detail":"taken"}', refusal(409));
  await pass();
  expect(outcome).toBe('File with this name already exists. Remove it first if you want to reupload.');

  // 'art' is looked at before `useS3`, which the helper sets to true, so this goes out as a form
  // too.
  upload({ destination: 'art' }, 'letter.pdf');
  const attachment = await next('/api-x/v2/files/sample/S/art');
  expect(formOf(attachment)).toEqual([['file', 'letter.pdf']]);
  // A direct upload is not tried again, so even a 500 ends it without a wait.
  attachment.flush('{"detail":"The disk is full."}', refusal(500));
  await pass();
  expect(outcome).toBe('An error occurred during the upload: 500: The disk is full.');
});
