import type { FileImport } from '../files/imports/file-import.ts';
import type { LocalSample } from './samples.ts';

/** From those of the open files that are the sample's. */
export function computationalStatusOf({ files }: LocalSample, open: FileImport[]): 'Running' | 'Failed' | 'Finished' {
  const statuses = open
    .filter(({ fileId }) => files.some(({ id }) => id === fileId))
    .map((one) => one.status(one.fileId));
  if (statuses.some(({ phase }) => phase)) return 'Running';
  return statuses.some(({ state }) => state === 'FAILED' || state === 'INDEXING_FAILED') ? 'Failed' : 'Finished';
}
