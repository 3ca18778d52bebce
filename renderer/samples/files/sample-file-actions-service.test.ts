/*
 * Runs the desktop IGV action with a stubbed signer and reads the file, genome and index back out
 * of the address given to `window.open`.
 */
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { of, throwError } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '../../frame/api/api-service';
import { toSampleFileEntry } from '../sample-file-entry';
import { SampleFileActionsService } from './sample-file-actions-service';
import { SampleFileWorkspaceService } from './sample-file-workspace-service';

afterEach(() => vi.restoreAllMocks());

/**
 * Signing a `.csi` index fails here, which must leave the index out and still open the file. The
 * `&` in each address shows that it is encoded as one parameter.
 */
const presignFile = (sample: string, _category: string, path: string) =>
  path.endsWith('.csi') ? throwError(() => new Error('No index.')) : of({ url: `${sample}:${path}?a&b` });

// In the second case `hg38` wins over `hg19`, and the file's own sample `M` replaces `S`. In the
// last, `.mito.` wins over `.marked.`.
it.each([
  ['S1.marked.bam', { location: '7/content' }, ['S:7/content?a&b', 'hg19', 'S:7/content.bai?a&b']],
  ['hg19.hg38.vcf.gz', { location: 'x', samplePublicId: 'M' }, ['M:x?a&b', 'hg38_1kg', 'M:x.tbi?a&b']],
  ['S1.hg19.bcf', undefined, ['S:S1.hg19.bcf?a&b', 'hg19', null]],
  ['S1.mito.marked.vcf', undefined, ['S:S1.mito.marked.vcf?a&b', 'hg38_1kg', null]],
])('hands %s to the desktop IGV', async (name, fileRef, expected) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { presignFile } },
      { provide: SampleFileWorkspaceService, useValue: {} },
      { provide: ToastrService, useValue: {} },
    ],
  });
  await TestBed.inject(SampleFileActionsService).openInDesktopIgv(
    'S',
    toSampleFileEntry({ name, fileRef }, 'result', 0),
  );
  const { searchParams } = new URL(open.mock.lastCall?.[0] ?? '');
  expect(['file', 'genome', 'index'].map((key) => searchParams.get(key))).toEqual(expected);
});
