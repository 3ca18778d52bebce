/*
 * Learns the genome build of a sample's variant calls from a response header. `injectCallsOrigin`
 * has to run in an injection context; the function it returns can be called later and reads the
 * store afresh on each call.
 */
import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GENOME_BUILD_HEADER } from '#shared/backend-access';
import { FILE_URL_RESOLVER } from '../../frame/runtime/file-url-resolver';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import type { GenomeOrigin } from '../../notebook/record/variant-origins';
import { WorkspaceStore } from '../../notebook/record/workspace-store';

/** For a tab whose file names no genome: asks which other one than GRCh38 the VCF of its sample is on, if any. */
export function injectCallsOrigin(): () => Promise<GenomeOrigin | undefined> {
  const http = inject(HttpClient);
  const resolver = inject(FILE_URL_RESOLVER);
  const store = inject(WorkspaceStore);
  const { samplePublicId } = inject(EDITOR_TAB_DATA);

  return async () => {
    const sampleId = samplePublicId || store.sampleId();
    const calls = store.sampleAnalysisContext()?.evidenceSources?.find(({ fileType, fileRef }) => {
      // A source that names no sample counts as the workspace's, so it does not match a tab of
      // another sample.
      return fileType === 'VCF' && (fileRef?.samplePublicId ?? store.sampleId()) === sampleId;
    });
    const fileLocation = calls?.fileRef?.location;
    if (!fileLocation) return undefined;
    const url = await firstValueFrom(resolver.resolveUrl({ sampleId, fileLocation, fileCategory: 'result' }));
    // Only the header matters, so a single byte is requested instead of the whole file. Reading it
    // as text keeps Angular from parsing it as JSON.
    const firstByte = { headers: { Range: 'bytes=0-0' }, observe: 'response', responseType: 'text' } as const;
    const genome = (await firstValueFrom(http.get(url, firstByte))).headers.get(GENOME_BUILD_HEADER);
    // Any other value, or no header, ends as undefined.
    if (genome === 'other') return { otherGenome: genome };
    return genome === 'hg19' ? { genome } : undefined;
  };
}
