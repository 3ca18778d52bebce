import type { FileRef } from '#shared/file-ref';
import type { AnalysisFileRecord } from '#shared/sample';
import type { FileCategory } from '../frame/api/sample-records';
import { clamp } from '../frame/format/clamp';

/** One file row of the sample pages. */
export interface SampleFileEntry {
  id: number;
  name: string;
  size: string;
  rawSize: number;
  type: string;
  path: string;
  date?: Date;
  fileRef?: FileRef;
  fileCategory: FileCategory;
  /** What was wrong with it when it arrived. */
  fault?: string;
  /** The stored file's id. Result files have none. */
  rawId?: string | number;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

export function formatBytes(bytes: number | null | undefined, decimals = 1): string {
  if (!bytes || bytes < 0) return '0 B';
  const unit = clamp(Math.floor(Math.log2(bytes) / 10), 0, UNITS.length - 1);
  return `${Number((bytes / 1024 ** unit).toFixed(decimals))} ${UNITS[unit]}`;
}

export function toSampleFileEntry(file: AnalysisFileRecord, fileCategory: FileCategory, id: number): SampleFileEntry {
  return {
    id,
    name: file.name,
    size: formatBytes(file.length),
    rawSize: file.length ?? 0,
    type: file.extension?.toUpperCase() || '—',
    path: file.link ?? '',
    date: file.modifiedDate ? new Date(file.modifiedDate) : undefined,
    fileRef: file.fileRef,
    fault: file.fault,
    fileCategory,
    rawId: fileCategory === 'input' ? file.id : undefined,
  };
}

/** What the server knows the file by: a result by its location, an input by its name. */
export function storagePathOf(file: Pick<SampleFileEntry, 'name' | 'fileRef' | 'fileCategory'>): string {
  return (file.fileCategory === 'result' && file.fileRef?.location) || file.name;
}
