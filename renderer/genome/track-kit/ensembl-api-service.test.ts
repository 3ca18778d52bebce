/*
 * Checks that fractional bounds are widened to whole bases before they are sent, and that the
 * letters are numbered from the start in the request, not from the caller's.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { expect, it } from 'vitest';
import { expectRequest, provideTestApi } from '../../frame/api/api.fixture';
import { EnsemblApiService } from './ensembl-api-service';

// 99.6 goes down to 99 and 101.2 up to 102. A start of -20.5 is raised to 0.
it.each([
  [99.6, 101.2, 'start=99&end=102', 99],
  [-20.5, 2, 'start=0&end=2', 0],
])(
  'asks for the whole bases from %d to %d, and numbers them from the start that it sent',
  async (from, to, sent, pos) => {
    TestBed.configureTestingModule({ providers: provideTestApi() });
    const letters = firstValueFrom(TestBed.inject(EnsemblApiService).sequence('17', from, to));
    const open = expectRequest('GET', '/genome/sequence');
    open.flush({ sequence: 'AC' });

    expect(open.request.params.toString()).toBe(`chr=17&${sent}`);
    expect(await letters).toEqual([
      { text: 'A', pos },
      { text: 'C', pos: pos + 1 },
    ]);
  },
);
