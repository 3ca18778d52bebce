import { hash, randomUUID } from 'node:crypto';
import { getImportStatus, type ImportKind } from '#shared/api/imports';
import { addressOf } from '#shared/api/outgoing';

const COPY_NAME = /(?:^|\/)(kept-[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}-(\d+))$/;

/** For a copy in the data directory. No other file has this name. */
export function newCopyName(): string {
  return `kept-${randomUUID()}-${process.pid}`;
}

/** The process that made the copy. Undefined for any other file. */
export function copyOwner(name: string): number | undefined {
  const pid = COPY_NAME.exec(name)?.[2];
  return pid === undefined ? undefined : Number(pid);
}

/** Hex digits, the same at every opening. Another patient's file under the same path gets another id. */
export function fileIdOf(path: string, sampleNames: readonly string[] = []): string {
  // A copy keeps its id when the data directory moves.
  const place = COPY_NAME.exec(path)?.[1] ?? path;
  return hash('sha256', JSON.stringify([place, ...sampleNames])).slice(0, 24);
}

/** The file's location, which is also the id of its table. */
export function databaseIdOf(kind: ImportKind, fileId: string): string {
  return `local-${kind}:${fileId}`;
}

/** Of a source table's id and of a region's, which only adds to it. */
export function fileIdIn(databaseId: string): string | undefined {
  return /^local-(?:vcf|bed|parquet):([^:]+)/.exec(databaseId)?.[1];
}

export function statusUrlOf(kind: ImportKind, importId: string): string {
  return addressOf(getImportStatus(kind), { params: { id: importId } });
}
