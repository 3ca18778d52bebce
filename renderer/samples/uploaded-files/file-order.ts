/*
 * Narrows managed files to those that match a search and sorts them by one column, leaving the
 * given array as it was. `orderAfterClick` works out the next order, and `searchAndSort` takes
 * both its sort key and its searched text from one table.
 */
import type { ManagedFile } from '#shared/managed-file';
import { shownName } from './managed-file-texts';

const SORT_KEYS = {
  displayName: (file: ManagedFile) => shownName(file).toLowerCase(),
  originalFilename: (file: ManagedFile) => file.originalFilename?.toLowerCase() ?? '',
  fileType: (file: ManagedFile) => file.fileType.toLowerCase(),
  sizeBytes: (file: ManagedFile) => file.sizeBytes,
  uploadedAt: (file: ManagedFile) => Date.parse(file.uploadedAt),
};

export interface FileOrder {
  column: keyof typeof SORT_KEYS;
  direction: 'asc' | 'desc';
}

export function orderAfterClick(
  order: FileOrder,
  column: FileOrder['column'],
  firstDirection: FileOrder['direction'] = 'asc',
): FileOrder {
  if (column !== order.column) return { column, direction: firstDirection };
  return { column, direction: order.direction === 'asc' ? 'desc' : 'asc' };
}

export function searchAndSort(
  files: readonly ManagedFile[],
  search: string,
  order: FileOrder,
  searched: 'displayName' | 'originalFilename' = 'displayName',
): ManagedFile[] {
  const term = search.trim().toLowerCase();
  const keyOf = SORT_KEYS[order.column];
  const sign = order.direction === 'asc' ? 1 : -1;
  // `filter` makes the copy that `sort` then reorders. The difference is 1, -1 or 0 for texts and
  // numbers alike, and files with equal keys keep their given order.
  return files
    .filter((file) => SORT_KEYS[searched](file).includes(term))
    .sort((one, other) => sign * (Number(keyOf(one) > keyOf(other)) - Number(keyOf(one) < keyOf(other))));
}
