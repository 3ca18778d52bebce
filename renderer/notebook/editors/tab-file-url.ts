import { computed, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { FILE_URL_RESOLVER } from '../../frame/runtime/file-url-resolver';
import { EDITOR_TAB_DATA } from './editor-tab-data';
import { WorkspaceStore } from '../record/workspace-store';

/**
 * The address of the tab's file, resolved again whenever its sample changes; empty while there is none.
 * It may carry the backend's token: never log it, and never hand it to a foreign document.
 */
export function injectTabFileUrl() {
  const { fileLocation, fileCategory = 'result', fileRawId, samplePublicId } = inject(EDITOR_TAB_DATA);
  const { sampleId } = inject(WorkspaceStore);
  const resolver = inject(FILE_URL_RESOLVER);

  const resolution = resource({
    // In a trio, a parent's tab shows the parent's file.
    params: () => samplePublicId || sampleId() || undefined,
    loader: async ({ params: sampleId }) => {
      if (!fileLocation) return '';
      const url = await firstValueFrom(resolver.resolveUrl({ sampleId, fileLocation, fileCategory, fileRawId }));
      // A location comes from a stored record, which could as well name a script.
      if (url && !/^(https?|blob):/i.test(url)) throw new Error('This address cannot be loaded.');
      return url;
    },
  });
  return {
    url: computed(() => (resolution.hasValue() ? resolution.value() : '')),
    isResolving: resolution.isLoading,
    hasFailed: computed(() => resolution.status() === 'error'),
  };
}

/** A plain request: the address itself carries the access that it needs. */
export async function fetchFile(url: string, signal?: AbortSignal): Promise<Blob> {
  const answer = await fetch(url, { signal });
  if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
  return answer.blob();
}
