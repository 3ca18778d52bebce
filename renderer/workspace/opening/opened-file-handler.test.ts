import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { OpenedFileHandler } from './opened-file-handler';
import { SampleFileWorkspaceService } from '../../samples/files/sample-file-workspace-service';

const folder = { canceled: false, samplePublicId: 's', workspaceId: 'w' };
const file = { ...folder, importId: 'i', editorType: 'vcf', sourceId: 'a/b' };
const reads = { ...folder, workspaceId: 'of-reads', editorType: 'igv', sourceId: 'r' };

function setUp() {
  const toast = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: ToastrService, useValue: { error: toast, warning: toast } },
      { provide: SampleFileWorkspaceService, useValue: { resolveDraftWorkspaceId: async () => 'draft' } },
    ],
  });
  return { toast, router: TestBed.inject(Router), handler: TestBed.inject(OpenedFileHandler) };
}

it.each([
  ['a file', '/', file, { url: '/workspace/w/vcf/a%2Fb', queued: 1 }],
  [
    'a file without a workspace',
    '/',
    { ...file, workspaceId: undefined, sourceId: undefined },
    { url: '/workspace/draft', queued: 1 },
  ],
  ['a file beside an open workspace', '/workspace/other', file, { url: '/workspace/other', queued: 1 }],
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
  expect({
    url: router.url,
    queued: TestBed.inject(LocalFileOpenQueue).pending().length,
    toast: toast.mock.lastCall?.[0],
  }).toEqual(outcome);
});

it.each([
  [[file, reads]],
  [[reads, file]],
  [[{ ...file, workspaceId: undefined }, { ...file, workspaceId: undefined }, reads]],
])('shows all files that are named together in one workspace, that of the variants', async (results) => {
  const { router, handler } = setUp();
  await router.navigateByUrl('/');
  await Promise.all(results.map((result) => handler.handleDesktopLocalFileOpen(result)));
  expect(router.url).toMatch(/^\/workspace\/(w|draft)\/vcf/);
  expect(TestBed.inject(LocalFileOpenQueue).pending().length).toBe(results.length);
});

it('tells two files of one name that fail alike apart', async () => {
  const { toast, handler } = setUp();
  for (const fileLocation of ['/anna/a.vcf', '/boris/a.vcf'])
    await handler.handleDesktopLocalFileOpen({ canceled: false, error: 'Cut short', fileLocation });
  expect(toast.mock.calls.map(([text]) => text)).toEqual(['Cut short\n/anna/a.vcf', 'Cut short\n/boris/a.vcf']);
});
