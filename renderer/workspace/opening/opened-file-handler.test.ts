import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import { LocalFileOpenQueue } from './local-file-open-queue';
import { OpenedFileHandler } from './opened-file-handler';
import { SampleFileWorkspaceService } from '../../samples/files/sample-file-workspace-service';

const folder = { canceled: false, samplePublicId: 's', workspaceId: 'w' };
const file = { ...folder, importId: 'i', editorType: 'vcf', sourceId: 'a/b' };

it.each([
  ['a file', '/', file, { url: '/workspace/w/vcf/a%2Fb', queued: 1 }],
  [
    'a file without a workspace',
    '/',
    { ...file, workspaceId: undefined, sourceId: undefined },
    { url: '/workspace/draft', queued: 1 },
  ],
  ['a file beside an open workspace', '/workspace/other', file, { url: '/workspace/other', queued: 1 }],
  ['a folder', '/workspace/other', folder, { url: '/workspace/w', queued: 0 }],
  ['a cancelled dialog', '/', { canceled: true, error: 'x' }, { url: '/', queued: 0 }],
  ['a failure', '/', { canceled: false, error: 'Cut short' }, { url: '/', queued: 0, toast: 'Cut short' }],
  [
    'a file without a sample',
    '/',
    { ...file, samplePublicId: '' },
    { url: '/', queued: 0, toast: 'The backend did not return a sample id for the imported file.' },
  ],
])('handles %s', async (_, shown, result, outcome) => {
  const error = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: ToastrService, useValue: { error } },
      { provide: SampleFileWorkspaceService, useValue: { resolveDraftWorkspaceId: async () => 'draft' } },
    ],
  });
  const router = TestBed.inject(Router);
  await router.navigateByUrl(shown);
  await TestBed.inject(OpenedFileHandler).handleDesktopLocalFileOpen(result);
  expect({
    url: router.url,
    queued: TestBed.inject(LocalFileOpenQueue).pending().length,
    toast: error.mock.lastCall?.[0],
  }).toEqual(outcome);
});
