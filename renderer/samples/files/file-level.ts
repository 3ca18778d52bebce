// The rows of one folder of a sample's files.
import type { FolderListing } from '#shared/api/sample-files';
import { type SampleFileEntry, storagePathOf, toSampleFileEntry } from '../sample-file-entry';

/**
 * A folder at the level on show. Both folders and files carry `kind`, by which the functions below
 * tell them apart.
 */
export interface FolderRow {
  kind: 'folder';
  name: string;
  /**
   * The path from the root, joined by slashes, so that folders of the same name in different
   * places keep different keys.
   */
  key: string;
  /** These two cover every file below it, and are known only where the whole list is. */
  itemCount?: number;
  latestModified?: Date;
}

export interface FileRow {
  kind: 'leaf';
  name: string;
  key: string;
  file: SampleFileEntry;
}

export type FileBrowserEntry = FolderRow | FileRow;

export type FileColumnId = 'name' | 'type' | 'size' | 'modified';

export interface FileSort {
  column: FileColumnId;
  direction: 'asc' | 'desc';
}

const folderRow = (path: readonly string[], name: string): FolderRow => ({
  kind: 'folder',
  name,
  key: [...path, name].join('/'),
});

/**
 * The key prefers the location, since two files may share a name; a file without one falls back to
 * its name.
 */
const fileRow = (file: SampleFileEntry, name: string): FileRow => ({
  kind: 'leaf',
  name,
  key: file.fileRef?.location || file.name,
  file,
});

/** An input file goes by its name alone: its location is an address, not a path among folders. */
const pathSegments = (file: SampleFileEntry) => storagePathOf(file).split('/').filter(Boolean);

/**
 * Builds one level out of the complete flat list. With the path `a`, the files `a/x.txt` and
 * `a/b/y.txt` give the folder `b` with an item count of 1, followed by the leaf `x.txt`.
 */
export function eagerLevel(files: readonly SampleFileEntry[], path: readonly string[]): FileBrowserEntry[] {
  const folders = new Map<string, FolderRow>();
  const leaves: FileRow[] = [];
  for (const file of files) {
    const segments = pathSegments(file);
    const [name, ...below] = segments.slice(path.length);
    // A file with no segment beyond `path` has no name here, and one that differs in an earlier
    // segment lies in another folder.
    if (name === undefined || path.some((segment, depth) => segment !== segments[depth])) continue;
    if (below.length === 0) {
      leaves.push(fileRow(file, name));
      continue;
    }
    const folder = folders.get(name) ?? folderRow(path, name);
    // Counts files at every depth, not direct children: `b/1` and `b/c/2` give `b` a count of 2.
    folder.itemCount = (folder.itemCount ?? 0) + 1;
    if (file.date && (!folder.latestModified || folder.latestModified < file.date)) folder.latestModified = file.date;
    folders.set(name, folder);
  }
  return [...folders.values(), ...leaves];
}

/**
 * The listing describes this level alone, so its folders get neither count nor date. A missing
 * array counts as empty.
 */
export function lazyLevel(
  { folders = [], files = [] }: Partial<FolderListing>,
  path: readonly string[],
): FileBrowserEntry[] {
  return [
    ...folders.map((name) => folderRow(path, name)),
    ...files.map((record, position) => fileRow(toSampleFileEntry(record, 'result', position), record.name)),
  ];
}

export const filesAmong = (rows: readonly FileBrowserEntry[]) => rows.filter((row) => row.kind === 'leaf');

export const modifiedOf = (row: FileBrowserEntry) => (row.kind === 'folder' ? row.latestModified : row.file.date);

/**
 * Blank text keeps every row, because every string includes the empty one.
 */
export function filterLevel(rows: readonly FileBrowserEntry[], text: string): FileBrowserEntry[] {
  const query = text.trim().toLowerCase();
  const fits = (value: string) => value.toLowerCase().includes(query);
  return rows.filter((row) => fits(row.name) || (row.kind === 'leaf' && fits(row.file.type)));
}

/** "folder", or what the file's name ends in. */
export const typeOf = (row: FileBrowserEntry) => (row.kind === 'folder' ? 'folder' : row.file.type.toLowerCase());

const SORT_KEYS: Record<FileColumnId, (row: FileBrowserEntry) => string | number> = {
  name: (row) => row.name.toLowerCase(),
  type: typeOf,
  // Folders tie at 0, and as the sort is stable they keep the order they came in.
  size: (row) => (row.kind === 'folder' ? 0 : row.file.rawSize),
  modified: (row) => modifiedOf(row)?.getTime() ?? 0,
};

/** Folders stay on top, unless the type is what is sorted by. */
export function sortLevel(rows: readonly FileBrowserEntry[], { column, direction }: FileSort): FileBrowserEntry[] {
  const factor = direction === 'asc' ? 1 : -1;
  return rows.toSorted((one, other) => {
    // Returns before `factor` is applied, so a descending sort does not push the folders down.
    if (column !== 'type' && one.kind !== other.kind) return one.kind === 'folder' ? -1 : 1;
    const [a, b] = [SORT_KEYS[column](one), SORT_KEYS[column](other)];
    return factor * (a < b ? -1 : a > b ? 1 : 0);
  });
}
