/*
 * Filters files by their shown name and sorts them by one column, and works out which order a
 * click on a heading leads to.
 */
import { type ManagedFile, shownName } from '#shared/managed-file';

const SORT_KEYS = {
  displayName: (file: ManagedFile) => shownName(file).toLowerCase(),
  sizeBytes: (file: ManagedFile) => file.sizeBytes,
  uploadedAt: (file: ManagedFile) => file.uploadedAt,
};

export interface FileOrder {
  column: keyof typeof SORT_KEYS;
  direction: 'asc' | 'desc';
}

export function orderAfterClick(order: FileOrder, column: FileOrder['column']): FileOrder {
  // A second click on an ascending column turns it round; another column starts ascending.
  return { column, direction: column === order.column && order.direction === 'asc' ? 'desc' : 'asc' };
}

export function searchAndSort(files: readonly ManagedFile[], search: string, order: FileOrder): ManagedFile[] {
  const term = search.trim().toLowerCase();
  const keyOf = SORT_KEYS[order.column];
  const sign = order.direction === 'asc' ? 1 : -1;
  // filter() makes a new array, so sorting leaves the caller's list alone. The comparison yields
  // -1, 0 or 1 for texts and numbers alike, and equal keys keep their order in both directions.
  return files
    .filter((file) => shownName(file).toLowerCase().includes(term))
    .sort((one, other) => sign * (Number(keyOf(one) > keyOf(other)) - Number(keyOf(one) < keyOf(other))));
}
