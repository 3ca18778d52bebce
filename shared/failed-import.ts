import type { LocalImportStatus } from '#shared/local-import';

/** Also a file that can still be previewed. */
export function hasImportFailed({ state }: Pick<LocalImportStatus, 'state'>): boolean {
  return state === 'FAILED' || state === 'INDEXING_FAILED';
}
