/*
 * Runs the real desktop providers against a fake bridge and a fake HTTP backend. The cases follow
 * the token into requests and file addresses, and check how saving and reopening files report
 * their outcome. Every case calls boot() first, because it configures the test bed that the
 * injected services come from.
 */
import { HttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { DesktopBridge } from '#shared/desktop-api';
import { expectRequest, settle } from '../../frame/api/api.fixture';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';
import { provideTestBridge } from '../../frame/runtime/bridge.fixture';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { FILE_URL_RESOLVER } from '../../frame/runtime/file-url-resolver';
import { LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { IGV_TRACK_RESOLVER } from '../../genome/genome-browser/igv-track-resolver';
import { desktopConfig } from './desktop-config';

const BASE = 'http://backend/cloud';

/**
 * Later entries win: the fixed base address replaces the factory of the desktop configuration, and
 * members given by a case replace the default bridge functions. The returned mock lets a case
 * count how often the token was asked for.
 */
function boot(members: Partial<DesktopBridge> = {}) {
  const getBackendHeaders = vi.fn(async () => ({ 'X-Mirevo-Desktop-Token': 'a+b' }));
  TestBed.configureTestingModule({
    providers: [
      desktopConfig.providers,
      provideHttpClientTesting(),
      provideTestBridge({ getBackendHeaders, ...members }),
      { provide: API_BASE_URL, useValue: BASE },
    ],
  });
  return getBackendHeaders;
}

afterEach(() => vi.restoreAllMocks());

describe('the desktop runtime', () => {
  it('gives the token to the backend alone, and asks the host for it once', async () => {
    const getBackendHeaders = boot();
    const urls = [`${BASE}/a`, `${BASE}/b`, 'https://storage.example/c'];
    // All three requests start before the bridge has answered, which is what puts the single
    // lookup to the test. The token arrives asynchronously, so settle() has to come before the
    // requests are expected.
    for (const url of urls) TestBed.inject(HttpClient).get(url).subscribe();
    await settle();
    expect(urls.map((url) => expectRequest('GET', url).request.headers.get('X-Mirevo-Desktop-Token'))).toEqual([
      'a+b',
      'a+b',
      null,
    ]);
    expect(getBackendHeaders).toHaveBeenCalledOnce();
  });

  // The plus sign of the token must be escaped, since a bare one in a query can be read as a
  // space. An address that already has a query gets the token after "&", and an address on another
  // host stays as it is.
  it.each([
    ['/api-x/f', `${BASE}/api-x/f?token=a%2Bb`],
    ['/api-x/f?v=2', `${BASE}/api-x/f?v=2&token=a%2Bb`],
    ['https://storage.example/f', 'https://storage.example/f'],
    ['', ''],
  ])('resolves the file %j', async (fileLocation, url) => {
    boot();
    expect(
      await firstValueFrom(
        TestBed.inject(FILE_URL_RESOLVER).resolveUrl({ sampleId: 's', fileCategory: 'result', fileLocation }),
      ),
    ).toBe(url);
  });

  // The index address differs from the track's only in its last segment, index for content, and
  // both carry the token.
  it('finds a track and its index', async () => {
    boot();
    expect(
      await TestBed.inject(IGV_TRACK_RESOLVER).resolve({
        samplePublicId: 's',
        fileLocation: '/api-x/1/content',
        fileType: 'BAM',
      }),
    ).toEqual({
      url: `${BASE}/api-x/1/content?token=a%2Bb`,
      indexURL: `${BASE}/api-x/1/index?token=a%2Bb`,
      format: 'bam',
      name: 'content',
    });
  });

  // The three outcomes must stay apart: true for a saved file, false when the user cancels, and a
  // rejection for an error. catch(String) turns the rejection into text, so one comparison fits
  // them all.
  it.each([
    [{ canceled: false, filePath: '/a' }, true],
    [{ canceled: true }, false],
    [{ canceled: false, error: 'Disk full' }, 'Error: Disk full'],
  ])('never takes %j for anything else', async (result, outcome) => {
    boot({ saveFileToDisk: async () => result });
    expect(
      await TestBed.inject(FileExporter)
        .saveBlob(new Blob(['a']), 'a.csv', [])
        .catch(String),
    ).toBe(outcome);
  });

  // A message in a JSON body is shown alone; other text follows the path and status. With an empty
  // body the sentence ends after the status, and the full stop in the expected text proves that
  // nothing was appended.
  it.each([
    ['{"message":"It has moved."}', 'It has moved.'],
    ['No such file', 'Could not reopen "/a.vcf" (404): No such file'],
    ['', 'Could not reopen "/a.vcf" (404).'],
  ])('explains a reopening refused with %j', async (body, message) => {
    boot();
    // Replaces the global fetch, which afterEach restores so that the stub does not leak into
    // other cases.
    vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(body, { status: 404 }));
    await expect(TestBed.inject(LOCAL_FILE_IMPORTER).reopenLocalGenomicFile('/a.vcf')).rejects.toThrow(message);
  });
});
