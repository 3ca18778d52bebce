/*
 * Runs the real download service against an in-memory folder, a stubbed fetch and a stubbed
 * signing call, then compares what was saved, the closing message and the text of the progress
 * panel. One helper sets up and starts a batch; each test supplies file names and answers, and
 * waits for the outcome before checking.
 */
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { of } from 'rxjs';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '../frame/api/api-service';
import { BulkDownloadService } from './bulk-download-service';
import { DownloadProgressWidget } from './download-progress-widget';
import { toSampleFileEntry } from './sample-file-entry';
import type { DownloadFolder } from './unique-file-names';

/**
 * The signing stub returns its third argument as the address, so `answer` can decide by file name
 * and a body made of that address shows which source ended up in which file.
 */
function download(names: string[], answer: (url: string) => Response) {
  const saved: Record<string, string> = { 'a.txt': 'older' };
  const folder: DownloadFolder = {
    async getFileHandle(name, options) {
      if (name.includes('/')) throw new TypeError('Name is not allowed.');
      // Stands for a folder of that name, where a file was asked for.
      if (name === 'qc') throw new DOMException('', 'TypeMismatchError');
      if (!options && !(name in saved)) throw new DOMException('', 'NotFoundError');
      // Creating a handle leaves an empty file at once, while the written text lands only on
      // close. A stream that breaks off therefore leaves the empty entry behind, which the service
      // has to remove.
      saved[name] ??= '';
      let text = '';
      const write = (chunk: Uint8Array) => void (text += new TextDecoder().decode(chunk));
      return { createWritable: async () => new WritableStream({ write, close: () => void (saved[name] = text) }) };
    },
    removeEntry: async (name) => void Reflect.deleteProperty(saved, name),
  };
  const toast = vi.fn();
  // The service logs each failed file, which would clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('fetch', async (url: string) => answer(url));
  TestBed.configureTestingModule({
    providers: [
      { provide: ToastrService, useValue: { info: toast, success: toast, warning: toast } },
      {
        provide: ApiService,
        useValue: { presignFile: (_sample: string, _category: string, url: string) => of({ url }) },
      },
    ],
  });
  const service = TestBed.inject(BulkDownloadService);
  service.startBulkDownload(
    's',
    names.map((name) => ({ key: name, name, file: toSampleFileEntry({ name }, 'result', 1) })),
    folder,
  );
  // Waits for both conditions, because the message is raised shortly before the service stops
  // counting as busy. The awaited value is the message itself.
  const outcome = () => vi.waitUntil(() => !service.isDownloading() && toast.mock.lastCall?.[0]);
  return { service, saved, outcome };
}

/**
 * Renders the panel from the service's current snapshot and returns its plain text.
 */
function panelOf(service: BulkDownloadService): string {
  const panel = TestBed.createComponent(DownloadProgressWidget);
  panel.componentRef.setInput('progress', service.progress());
  TestBed.tick();
  return panel.nativeElement.textContent;
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

describe('BulkDownloadService', () => {
  it('overwrites nothing, lets a file fail alone, and the panel says so', async () => {
    const { service, saved, outcome } = download(
      ['a.txt', 'A.txt', 'expired'],
      (url) => new Response(url, { status: url === 'expired' ? 403 : 200 }),
    );
    expect(await outcome()).toBe('Downloaded 2 of 3 files — 1 failed.');
    // The older file keeps its content, and the new one of the same name moves to "a (1).txt".
    expect(saved).toEqual({ 'a.txt': 'older', 'a (1).txt': 'a.txt', 'A.txt': 'A.txt' });

    expect(panelOf(service)).toMatch(/^ *Download incomplete.*100%.*expiredfailed.*2 succeeded · 1 failed/s);
  });

  it('fails only the file whose name is refused or whose answer breaks off, and leaves nothing of it', async () => {
    // Answers with status 200 but fails at the first read, so the error strikes while the file is
    // being written.
    const broken = () => new ReadableStream({ pull: (stream) => stream.error(new Error('network error')) });
    const { saved, outcome } = download(['x/y', 'qc', 'cut'], (url) => new Response(url === 'cut' ? broken() : url));
    expect(await outcome()).toBe('Downloaded 1 of 3 files — 2 failed.');
    // The name taken by a folder gets a number, and the broken file is gone again.
    expect(saved).toEqual({ 'a.txt': 'older', 'qc (1)': 'qc' });
  });

  it('keeps no half file when cancelled', async () => {
    const endless = () => new Response(new ReadableStream({ start: (stream) => stream.enqueue(new Uint8Array(1)) }));
    const { service, saved, outcome } = download(['b', 'c', 'd', 'e', 'f'], endless);
    // Each answer delivers one byte and stays open. Four bytes mean that four files are under way
    // and the fifth is still waiting, so the cancellation meets both kinds.
    await vi.waitUntil(() => service.progress()?.transferredBytes === 4);
    service.cancelBulkDownload();
    expect(await outcome()).toBe('Download canceled — 0 of 5 files saved.');
    expect(Object.keys(saved)).toEqual(['a.txt']);
    expect(panelOf(service)).toMatch(/^ *Download canceled.*0 succeeded · 5 canceled/s);
  });
});
