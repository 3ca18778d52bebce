/*
 * Tests how a file is opened in a workspace: which draft is picked or created, and which address
 * the router ends up at. Requests are answered by hand, so each test starts the call, answers what
 * it sent and only then awaits the result.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { expectRequest, provideTestApi, settle } from '../../frame/api/api.fixture';
import { SampleFileWorkspaceService } from './sample-file-workspace-service';

describe('SampleFileWorkspaceService', () => {
  let service: SampleFileWorkspaceService;
  const info = vi.fn();
  // Answers the pending request for the workspaces of sample `S`, so the service must have been
  // called before.
  const list = (...workspaces: object[]) =>
    expectRequest('GET', '/api-x/v1/workspace/by-sample/S').flush({ workspaces });

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideTestApi(),
        provideRouter([{ path: '**', children: [] }]),
        { provide: ToastrService, useValue: { info } },
      ],
    });
    service = TestBed.inject(SampleFileWorkspaceService);
  });

  // The newest of all is in review and the older draft comes first in the list, so neither the
  // latest date nor the first draft alone gives `tuesday`.
  it('takes the newest draft', async () => {
    const id = service.resolveDraftWorkspaceId('S');
    list(
      { id: 'monday', status: 'DRAFT', createdAt: '2024-05-06' },
      { id: 'review', status: 'REVIEW', createdAt: '2024-05-08' },
      { id: 'tuesday', status: 'DRAFT', createdAt: '2024-05-07' },
    );
    expect(await id).toBe('tuesday');
    expect(info).toHaveBeenLastCalledWith('Opened existing workspace.');
  });

  // The `$` in the first pattern proves that nothing is said of earlier work when all of it is
  // archived.
  it.each([
    ['ARCHIVED', /sample\.$/],
    ['FINAL', /sample\. Earlier work is unchanged/],
  ])('creates a draft for a sample whose only notebook is %s, and says where that one is', async (status, notice) => {
    const id = service.resolveDraftWorkspaceId('S');
    list({ id: 'signed', status });
    // The creation is sent only after the list's promise has resolved, so that step needs time to
    // run.
    await settle();
    expectRequest('POST', '/api-x/v1/workspace').flush({ id: 'new' });
    expect(await id).toBe('new');
    expect(info).toHaveBeenLastCalledWith(expect.stringMatching(notice));
  });

  // An input file is opened by its name `a` although its location is `r/a`. The last two cases, an
  // unsupported type and an empty location, must leave the router at the root.
  it.each([
    [
      'openFileInIgv',
      'result',
      'BAM',
      'r/a',
      '/workspace/W?openFile=r%2Fa&openType=BAM&openLabel=a&openFileCategory=result&openFileRawId=7',
    ],
    ['openFileInIgv', 'input', 'cram', 'r/a', '/workspace/W?openFile=a&openType=CRAM&'],
    ['openFileInWorkspace', 'result', 'GZ', 'coverage-per-transcript.json.gz', '&openType=JSON&'],
    ['openFileInWorkspace', 'result', 'JSON', 'other.json', /^\/$/],
    ['openFileInWorkspace', 'result', 'PARQUET', '', /^\/$/],
  ] as const)('%s of a %s %s at "%s"', async (open, fileCategory, type, location, address) => {
    await service[open]('S', { name: 'a', type, fileRef: { location }, fileCategory, rawId: 7 }, 'W');
    expect(TestBed.inject(Router).url).toMatch(address);
    // The workspace `W` was given, so no request for a list or a new draft may be open.
    TestBed.inject(HttpTestingController).verify();
  });
});
