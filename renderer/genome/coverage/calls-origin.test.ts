/*
 * Checks which file `injectCallsOrigin` asks and how it reads the genome header. The workspace
 * belongs to the child and the tab to the mother, so mixing up the two samples changes the
 * requested address or the result.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, it } from 'vitest';
import type { EvidenceSource } from '#shared/analysis-context';
import { GENOME_BUILD_HEADER } from '#shared/backend-access';
import { expectRequest, provideTestApi, settle } from '../../frame/api/api.fixture';
import { FILE_URL_RESOLVER, type FileUrlRequest } from '../../frame/runtime/file-url-resolver';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { injectCallsOrigin } from './calls-origin';

/**
 * Without a sample id the location becomes `undefined.VCF`, so picking that source by mistake
 * would show in the request.
 */
const evidence = (fileType: 'BAM' | 'VCF', samplePublicId?: string): EvidenceSource => ({
  fileType,
  fileRef: { location: `${samplePublicId}.${fileType}`, samplePublicId },
});

/** In the child's workspace, from a tab with the mother's file. */
function ask(evidenceSources: EvidenceSource[]) {
  // Puts the sample id into the address, which lets the test see for whom the file was resolved.
  const resolveUrl = ({ sampleId, fileLocation }: FileUrlRequest) => of(`https://files/${sampleId}/${fileLocation}`);
  const store = { sampleId: signal('child'), sampleAnalysisContext: signal({ evidenceSources }) };
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      { provide: EDITOR_TAB_DATA, useValue: { samplePublicId: 'mother' } },
      { provide: WorkspaceStore, useValue: store },
      { provide: FILE_URL_RESOLVER, useValue: { resolveUrl } },
    ],
  });
  return TestBed.runInInjectionContext(injectCallsOrigin)();
}

it.each([
  ['hg19', { genome: 'hg19' }],
  ['other', { otherGenome: 'other' }],
  ['hg38', undefined],
  ['assumed', undefined],
])("asks the VCF of the tab's own sample, which is on %s", async (genome, origin) => {
  // The first source has the wrong type and the second, naming no sample, counts as the child's;
  // the third is the match.
  const answer = ask([evidence('BAM', 'mother'), evidence('VCF'), evidence('VCF', 'mother')]);
  // The request goes out only after the resolver's promise has settled, so it cannot be expected
  // earlier.
  await settle();
  expectRequest('GET', 'https://files/mother/mother.VCF').flush('#', { headers: { [GENOME_BUILD_HEADER]: genome } });
  expect(await answer).toEqual(origin);
});

it('knows nothing of a sample without a VCF', async () => {
  // The only VCF is the child's, while the tab is the mother's.
  expect(await ask([evidence('BAM', 'mother'), evidence('VCF', 'child')])).toBeUndefined();
});
