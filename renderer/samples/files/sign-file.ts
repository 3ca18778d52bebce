import { firstValueFrom } from 'rxjs';
import type { ApiService } from '../../frame/api/api-service';
import { type SampleFileEntry, storagePathOf } from '../sample-file-entry';

/** An address that needs no sign-in. A location is a path in its own sample's storage, which need not be the page's. */
export async function signFile(
  api: ApiService,
  pageSampleId: string,
  file: SampleFileEntry,
  path = storagePathOf(file),
): Promise<string> {
  const sampleId = file.fileRef?.samplePublicId || pageSampleId;
  return (await firstValueFrom(api.presignFile(sampleId, file.fileCategory, path, file.rawId))).url;
}
