/*
 * Runs OpenedFileHandler with a real router and the real queue, while the toasts, the importer,
 * the dialogs and the look-up of a draft workspace are faked. A test first navigates to what is on
 * screen, then hands over one or more results, and compares the URL, the number of waiting files
 * or the toasts. The cases with several results start them together, since their outcome depends
 * on how the calls wait for each other.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import type { ChangedFiles } from '#shared/desktop-api';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { OpenedFileHandler } from './opened-file-handler';
import { SampleFileWorkspaceService } from '../../samples/files/sample-file-workspace-service';

/**
 * With neither importId nor sourceId this counts as a folder. The other two results build on it.
 */
const folder = { canceled: false, samplePublicId: 's', workspaceId: 'w' };
/**
 * The slash in the sourceId shows that it is encoded as one segment of the URL: "a/b" becomes
 * "a%2Fb".
 */
const file = { ...folder, importId: 'i', editorType: 'vcf', sourceId: 'a/b' };
/**
 * Without an importId these are reads, which wait for a workspace that is being entered. Their own
 * workspace id would show in the URL if they were opened first.
 */
const reads = { ...folder, workspaceId: 'of-reads', editorType: 'igv', sourceId: 'r' };

/**
 * Left out, isNewPatient is undefined, which is also what a dismissed dialog answers.
 */
function setUp(isNewPatient?: boolean) {
  const toast = vi.fn();
  // The path becomes the workspace id, so that the URL tells which of several changed files was
  // opened in a workspace of its own.
  const openChanged = vi.fn(async ({ path }: ChangedFiles) => ({ ...file, workspaceId: path }));
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: ToastrService, useValue: { error: toast, warning: toast } },
      { provide: LOCAL_FILE_IMPORTER, useValue: { openChanged } },
      { provide: DialogService, useValue: { open: async () => isNewPatient } },
      { provide: SampleFileWorkspaceService, useValue: { resolveDraftWorkspaceId: async () => 'draft' } },
    ],
  });
  return { toast, router: TestBed.inject(Router), handler: TestBed.inject(OpenedFileHandler) };
}

// Each row holds a title, the URL on screen beforehand, the result and the expected outcome.
it.each([
  ['a file', '/', file, { url: '/workspace/w/vcf/a%2Fb', queued: 1 }],
  [
    'a file without a workspace',
    '/',
    { ...file, workspaceId: undefined, sourceId: undefined },
    { url: '/workspace/draft', queued: 1 },
  ],
  ['a file beside an open workspace', '/workspace/other', file, { url: '/workspace/other', queued: 1 }],
  [
    "a file at the path of the open notebook's patient",
    '/workspace/last',
    { ...file, othersNotebooks: ['last'] },
    { url: '/workspace/w/vcf/a%2Fb', queued: 1 },
  ],
  ['reads beside an open workspace', '/workspace/other', reads, { url: '/workspace/other', queued: 1 }],
  ['a folder', '/workspace/other', folder, { url: '/workspace/w', queued: 0 }],
  [
    'a folder with a part that cannot be read',
    '/',
    { ...folder, sampleName: 'Anna', unreadEntries: ['cnv', 'qc/a'] },
    {
      url: '/workspace/w',
      queued: 0,
      toast: 'Left out, because it cannot be read or is a link to another folder: "cnv", "qc/a".',
    },
  ],
  [
    'a folder of photos',
    '/',
    { ...folder, sampleName: 'Holiday', lacksGenomicFile: true },
    { url: '/workspace/w', queued: 0, toast: 'This folder has no genomic file.' },
  ],
  ['a cancelled dialog', '/', { canceled: true, error: 'x' }, { url: '/', queued: 0 }],
  ['a failure', '/', { canceled: false, error: 'Cut short' }, { url: '/', queued: 0, toast: 'Cut short' }],
  [
    'a file without a sample',
    '/',
    { ...file, samplePublicId: '' },
    { url: '/', queued: 0, toast: 'The backend did not return a sample id for the imported file.' },
  ],
])('handles %s', async (_, shown, result, outcome) => {
  const { toast, router, handler } = setUp();
  await router.navigateByUrl(shown);
  await handler.handleDesktopLocalFileOpen(result);
  // A row without a toast expects none: lastCall is then undefined, and toEqual treats an
  // undefined property like a missing one.
  expect({
    url: router.url,
    queued: TestBed.inject(LocalFileOpenQueue).pending().length,
    toast: toast.mock.lastCall?.[0],
  }).toEqual(outcome);
});

// The order must not matter. In the second row the reads come first, yet they wait while the
// variants' workspace is entered and then join its queue.
it.each([
  [[file, reads]],
  [[reads, file]],
  [[{ ...file, workspaceId: undefined }, { ...file, workspaceId: undefined }, reads]],
])('shows all files that are named together in one workspace, that of the variants', async (results) => {
  const { router, handler } = setUp();
  await router.navigateByUrl('/');
  // All calls start before the first has finished. Awaited one by one, reads that come first would
  // open their own workspace.
  await Promise.all(results.map((result) => handler.handleDesktopLocalFileOpen(result)));
  expect(router.url).toMatch(/^\/workspace\/(w|draft)\/vcf/);
  expect(TestBed.inject(LocalFileOpenQueue).pending().length).toBe(results.length);
});

it('tells two files of one name that fail alike apart', async () => {
  const { toast, handler } = setUp();
  // One after the other, so that the order of the toasts is certain.
  for (const fileLocation of ['/anna/a.vcf', '/boris/a.vcf'])
    await handler.handleDesktopLocalFileOpen({ canceled: false, error: 'Cut short', fileLocation });
  expect(toast.mock.calls.map(([text]) => text)).toEqual(['Cut short\n/anna/a.vcf', 'Cut short\n/boris/a.vcf']);
});

// A dismissed question opens nothing. For a new patient at "/workspace/last", "snv" gets its own
// notebook; "cnv" then finds "snv" on screen instead of "last" and is queued beside it rather than
// opening a third.
it.each([
  ['', undefined, { url: '/', queued: 0 }],
  ['', false, { url: '/workspace/snv/vcf/a%2Fb', queued: 2 }],
  ['/workspace/last', false, { url: '/workspace/last', queued: 2 }],
  ['/workspace/last', true, { url: '/workspace/snv/vcf/a%2Fb', queued: 2 }],
])('at "%s", asked whether two files are a new patient\'s and told %s', async (shown, isNewPatient, outcome) => {
  const { router, handler } = setUp(isNewPatient);
  await router.navigateByUrl(shown);
  const changed = { kind: 'file' as const, names: [], haveCalls: true, version: '1' };
  const results = ['snv', 'cnv'].map((path) => ({ canceled: false, changed: { ...changed, path } }));
  // Both calls note the workspace on screen before the first question is answered, and the
  // questions then follow one another.
  await Promise.all(results.map((result) => handler.handleDesktopLocalFileOpen(result)));
  expect({ url: router.url, queued: TestBed.inject(LocalFileOpenQueue).pending().length }).toEqual(outcome);
});
