import { hash } from 'node:crypto';
import { getImportStatus, type ImportKind } from '#shared/api/imports';
import { addressOf } from '#shared/api/outgoing';

/** Hex digits, the same at every opening. Another patient's file under the same path gets another id. */
export function fileIdOf(path: string, sampleNames: readonly string[] = []): string {
  return hash('sha256', JSON.stringify([path, ...sampleNames])).slice(0, 24);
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
