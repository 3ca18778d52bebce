/*
 * Mounts the upload widget with fakes for the Drive service and the upload service, and works it
 * as a user does: files are dropped or picked from Drive, then buttons are pressed and the page's
 * text is read. `open` takes the two behaviours that differ between tests, how a local file is
 * sent and what a poll of the Drive copies returns. The texts expected of Drive rows are made by
 * `DriveFiles`, which runs against the fake service.
 */
import { provideRouter } from '@angular/router';
import { concat, defer, NEVER, type Observable, of, throwError } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import type { DriveImport } from '#shared/api/drive';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { emitted, mount } from '../../query/query.fixture';
import { all, buttons, first, press, rendered, textOf } from '../../screen.fixture';
import { FileUpload } from './file-upload';
import { FileUploadService, type UploadOptions } from './file-upload-service';

/**
 * One string for each list item, its texts in document order. Empty ones are dropped, so a row
 * without a label or button leaves no stray colon.
 */
const rows = () =>
  all('li').map((row) =>
    [...row.querySelectorAll('span, p[role=alert], p.text-xs, button')]
      .map((one) => one.textContent.trim())
      .filter(Boolean)
      .join(': '),
  );
const shown = () => textOf('body').join(' ');
const copy = (publicId: string, status: DriveImport['status'], others: Partial<DriveImport> = {}): DriveImport => {
  return {
    publicId,
    status,
    fileName: 'calls.vcf',
    progressPercent: 50,
    bytesTransferred: 5_242_880,
    totalBytes: 10_485_760,
    ...others,
  };
};

/** `watch` answers for each list of job ids. */
async function open(
  uploadFile: (file: File, options: UploadOptions) => Promise<void>,
  watch: () => Observable<DriveImport[]> = () => NEVER,
) {
  const drive = {
    isOffered: async () => true,
    watchAll: () => NEVER,
    // None of three imports is in use; at the limit, `DriveFiles.pick` would stop before it
    // connects.
    quota: async () => ({ activeImports: 0, maxConcurrent: 3 }),
    connect: async () => ({ grantId: 'g', pickerAccessToken: 't' }),
    // Google Drive allows equal names.
    pick: async () => ['a', 'b'].map((fileId) => ({ fileId, name: 'calls.vcf' })),
    queueImports: vi.fn(async () => [copy('job-a', 'QUEUED'), copy('job-b', 'QUEUED')]),
    // A retry answers with a new job id, which the row must take over, or later polls would not
    // find it.
    retry: async () => copy('job-c', 'QUEUED'),
    watch,
  };
  const { shown: widget } = mount(
    FileUpload,
    { multiple: true, uploadType: 'SAMPLE_INPUT', analysisId: 'S', showSubmitButton: 'TRUE' },
    [
      provideRouter([]),
      { provide: DriveImportService, useValue: drive },
      { provide: FileUploadService, useValue: { uploadFile } },
    ],
  );
  await rendered();
  return { widget, drive, completed: emitted(widget.uploadComplete) };
}

async function drop(...names: string[]): Promise<void> {
  const transfer = { files: names.map((name) => new File(['x'], name)), types: ['Files'] };
  first('[aria-label="Choose files"]').dispatchEvent(Object.assign(new Event('drop'), { dataTransfer: transfer }));
  await rendered();
}

afterEach(() => vi.restoreAllMocks());

it('refuses a whole choice with an unusable name, and keeps the one before', async () => {
  await open(async () => {});
  await drop('calls.vcf');
  // The space makes the first name unusable, and that refuses both files of this drop.
  await drop('a b.vcf', 'notes.pdf');
  expect(textOf('app-inline-error')).toEqual([
    'a b.vcf: genomic files (VCF/BAM/FASTQ) may contain only letters, digits, _ - and . Upload again.',
  ]);
  expect(textOf('[aria-label="Choose files"]')[0]).toContain('calls.vcf');
});

it('goes on after a file that fails, and claims no success', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const sent: string[] = [];
  const { completed } = await open(async ({ name }) => {
    // Noted before the throw, so the list holds the failing file too and shows that c.vcf was
    // still sent after it.
    sent.push(name);
    if (name === 'b.vcf') throw new Error('The disk is full.');
  });
  await drop('a.vcf', 'b.vcf', 'c.vcf');
  press('Upload File');
  await rendered();
  expect(sent).toEqual(['a.vcf', 'b.vcf', 'c.vcf']);
  expect(rows()).toEqual(['a.vcf: Uploaded successfully', 'b.vcf: The disk is full.', 'c.vcf: Uploaded successfully']);
  expect(completed).toHaveLength(1);
  press('Try again');
  expect(buttons('Upload File')[0]?.disabled).toBe(true);
});

it('tells two copies of one name apart, and what a retried one does', async () => {
  // One entry for each call of `watch`: the first upload, then the retry. The second ends in
  // `NEVER` because a row still uploading when its stream completes is marked as unknown.
  const lists = [
    of([copy('job-a', 'SUCCEEDED'), copy('job-b', 'FAILED')]),
    concat(of([copy('job-c', 'TRANSFERRING')]), NEVER),
  ];
  const { drive } = await open(
    async () => {},
    () => lists.shift() ?? NEVER,
  );
  press('Import from Google Drive');
  await rendered();
  press('Upload File');
  await rendered();
  expect(rows()).toEqual(['calls.vcf: Uploaded successfully', 'calls.vcf: Import failed: Retry']);
  press('Retry');
  await rendered();
  expect(rows()[1]).toBe('calls.vcf: 50%: 5.0 MB of 10.0 MB copied from Google Drive');

  press('Try again');
  await drop('more.vcf');
  press('Upload File');
  await rendered();
  // Still the one call from the first round: the later upload does not queue those copies again.
  expect(drive.queueImports).toHaveBeenCalledTimes(1);
});

it('asks again when a poll fails, and names a copy whose end stays unknown', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  let polls = 0;
  // `retry` subscribes again to this same observable, and `defer` runs its function at each
  // subscription, so `polls` counts the attempts.
  const poll = defer(() => (polls++, throwError(() => new Error('offline'))));
  await open(
    async () => {},
    () => poll,
  );
  press('Import from Google Drive');
  await rendered();
  vi.useFakeTimers();
  press('Upload File');
  // The first poll comes at once and the repeats every 3 seconds, so those at 0, 3, 6, 9 and 12
  // make five by now. The last of the five repeats falls on 15 seconds; when it fails too, the
  // copies are given up.
  await vi.advanceTimersByTimeAsync(14_999);
  expect([polls, shown()]).toEqual([5, expect.stringContaining('Waiting for Google Drive…')]);
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  await rendered();
  expect(shown()).toMatch(/It is not known whether this file was copied/);
  expect(shown()).not.toContain('successfully');
});
