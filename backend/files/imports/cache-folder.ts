// What is kept of one version of one file: its rows, its index and its annotation layers.
import { hash, randomUUID } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { ColumnConfigEntry } from '#shared/table-database';
import { sqlType, storedColumns } from '../../tables/columns.ts';
import { lockFile } from '../../process-lock.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from './file-format.ts';
import type { Footer } from './text-file.ts';

/** Raise it when the same file and columns come to give other rows. Users are then asked to add their annotations again. */
const CACHE_VERSION = 9;
/** Raise it when only the counts change: they are made again, and rows and layers stay. */
const COUNTS_VERSION = 1;

export const ROWS_FILE = 'rows.duckdb';
export const INDEX_FILE = 'index.csi';
const MARKER_FILE = 'complete.json';
const LOCK_FILE = 'in-use';
/** After a restart the service before this one may still be ending. */
const ENDING_MS = 2000;
const PASSING_ROOT = /^imports-[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/;

/** The cache directory may be one of the user's own: a folder of any other name is never touched. */
const OWN_NAME = /^[\da-f]{24}-[\da-f]{16}$/;

export interface LayerRecord {
  id: string;
  fileName: string;
  columns: ColumnConfigEntry[];
}

export interface MarkedCounts {
  counts: [name: string, count: number][];
  /** By which rules, and in which state of the file. The first caches did not say. */
  counted?: { version: number; size: number; modifiedMs: number };
}

/** The file of the long texts. */
export interface TextsRecord {
  fileName: string;
  columns: readonly string[];
  footer: Footer;
}

/** Written last: rows and layers that it does not vouch for are never read. */
export interface CompleteMarker extends MarkedCounts {
  rows: number;
  warnings: string[];
  /** Absent where no column has long texts. */
  texts?: TextsRecord;
  layers: LayerRecord[];
}

export function markedCounts({ size, modifiedMs }: SourceFile, counts: ReadonlyMap<string, number>): MarkedCounts {
  return { counts: [...counts], counted: { version: COUNTS_VERSION, size, modifiedMs } };
}

export function hasCurrentCounts({ counted }: MarkedCounts): boolean {
  return counted?.version === COUNTS_VERSION;
}

export interface CacheRoot {
  path: string;
  /** For the end of the service. */
  release: () => Promise<void>;
}

/**
 * A service clears up in its caches, so no other may work there. The first one has those that stay; any other has a folder
 * that goes with it, or, if it is killed, at the next start.
 */
export async function claimCacheRoot(cacheDir: string): Promise<CacheRoot> {
  for (const name of await readdir(cacheDir)) {
    if (!PASSING_ROOT.test(name)) continue;
    const abandoned = lockFile(join(cacheDir, name, LOCK_FILE));
    abandoned?.[Symbol.dispose]();
    if (abandoned) await remove(join(cacheDir, name)).catch(() => undefined);
  }

  const lasting = join(cacheDir, 'imports');
  const isFolder = await mkdir(lasting, { recursive: true, mode: 0o700 }).then(
    () => true,
    () => false,
  );
  // Where the user has a file of that name, the caches lie beside it.
  if (!isFolder) return { path: cacheDir, release: async () => {} };
  const lock = lockFile(join(lasting, LOCK_FILE), ENDING_MS);
  if (lock) return { path: lasting, release: async () => lock[Symbol.dispose]() };

  const passing = join(cacheDir, `imports-${randomUUID()}`);
  mkdirSync(passing, { mode: 0o700 });
  // At once, or another service that starts would take it for abandoned.
  const ownLock = lockFile(join(passing, LOCK_FILE));
  return {
    path: passing,
    async release() {
      ownLock?.[Symbol.dispose]();
      await remove(passing);
    },
  };
}

/** Makes the folder for the file as it is now, and deletes those of its earlier versions. */
export async function claimCacheFolder(root: string, fileId: string, { file, config }: OpenedFile): Promise<string> {
  const columns = storedColumns(config.columns).map((column) => [column.name, sqlType(column)]);
  const name = `${fileId}-${hash('sha256', JSON.stringify([CACHE_VERSION, file.size, file.modifiedMs, columns])).slice(0, 16)}`;
  await mkdir(join(root, name), { recursive: true, mode: 0o700 });
  await removeCachesOf(root, fileId, name);
  return join(root, name);
}

export async function removeCachesOf(root: string, fileId: string, kept?: string): Promise<void> {
  for (const name of await cacheNames(root)) {
    if (name.startsWith(`${fileId}-`) && name !== kept) await remove(join(root, name));
  }
}

export function readMarker(folder: string): Promise<CompleteMarker | undefined> {
  return readFile(join(folder, MARKER_FILE), 'utf8')
    .then((text) => {
      const marker: CompleteMarker = JSON.parse(text);
      const lists: unknown[] = [marker.layers, marker.warnings, marker.counts];
      return typeof marker.rows === 'number' && lists.every(Array.isArray) ? marker : undefined;
    })
    .catch(() => undefined);
}

/** Of the file as it is now, found without reading the file. */
export async function findCounts(root: string, fileId: string, path: string): Promise<Map<string, number> | undefined> {
  const name = (await cacheNames(root)).find((one) => one.startsWith(`${fileId}-`));
  const marker = name ? await readMarker(join(root, name)) : undefined;
  const now = await stat(path).catch(() => undefined);
  if (!now || !marker || !hasCurrentCounts(marker)) return undefined;
  const { counts, counted } = marker;
  return counted?.size === now.size && counted.modifiedMs === now.mtimeMs ? new Map(counts) : undefined;
}

export async function writeMarker(folder: string, marker: CompleteMarker): Promise<void> {
  const path = join(folder, MARKER_FILE);
  await writeFile(`${path}.part`, JSON.stringify(marker), { flush: true });
  await rename(`${path}.part`, path);
}

export async function removeMarker(folder: string): Promise<void> {
  await remove(join(folder, MARKER_FILE));
}

/** Deletes what was not finished. None of it may be attached. Returns the marker of what was. */
export async function removeUnfinished(folder: string): Promise<CompleteMarker | undefined> {
  const marker = await readMarker(folder);
  const kept = [
    INDEX_FILE,
    ...(marker?.texts ? [marker.texts.fileName] : []),
    ...(marker ? [MARKER_FILE, ROWS_FILE, ...marker.layers.map((layer) => layer.fileName)] : []),
  ];
  for (const name of await readdir(folder)) if (!kept.includes(name)) await remove(join(folder, name));
  return marker;
}

export interface AnnotatedCache {
  fileId: string;
  folder: string;
  version: MarkedCounts['counted'];
}

/** Returns the caches that have annotation layers. */
export async function removeLeftOvers(root: string): Promise<AnnotatedCache[]> {
  const annotated: AnnotatedCache[] = [];
  for (const name of await cacheNames(root)) {
    const folder = join(root, name);
    const marker = await removeUnfinished(folder);
    if (marker?.layers.length) annotated.push({ fileId: fileIdOfCache(name), folder, version: marker.counted });
    if ((await readdir(folder)).length === 0) await remove(folder);
  }
  return annotated;
}

const fileIdOfCache = (name: string) => name.replace(/-.*/, '');

export async function removeAllCaches(root: string): Promise<{ deletedFiles: number; deletedBytes: number }> {
  const sizes: number[] = [];
  for (const folder of (await cacheNames(root)).map((name) => join(root, name))) {
    for (const name of await readdir(folder)) sizes.push((await stat(join(folder, name))).size);
    await remove(folder);
  }
  return { deletedFiles: sizes.length, deletedBytes: sizes.reduce((sum, size) => sum + size, 0) };
}

async function cacheNames(root: string): Promise<string[]> {
  await mkdir(root, { recursive: true, mode: 0o700 });
  const entries = await readdir(root, { withFileTypes: true });
  return entries.filter((entry) => entry.isDirectory() && OWN_NAME.test(entry.name)).map(({ name }) => name);
}

export function remove(path: string): Promise<void> {
  return rm(path, { recursive: true, force: true });
}
