import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';

/** What is wrong with the files that a sample was sent. One can arrive whole as it was sent, and be cut short all the same. */
export function injectFaultOfFiles() {
  const api = inject(ApiService);

  return async function faultOfFiles(sampleId: string): Promise<string> {
    try {
      return (await firstValueFrom(api.sampleDetails(sampleId))).failures?.join(' ') ?? '';
    } catch (cause) {
      return `Its files were sent, but could not be checked: ${causeText(cause)}`;
    }
  };
}
