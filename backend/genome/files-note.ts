// Says which of the open files an answer comes from.
import type { FileImport } from '../files/imports/file-import.ts';
import { hg38Files } from './file-variants.ts';

export const hasSamples = ({ opened }: FileImport) => opened.sampleNames.length > 0;

export function samplesNote(files: FileImport[]): string {
  const { complete, unread } = hg38Files(files);
  if (complete.length + unread.length === 0) return 'no hg38 file with samples is open';
  return `from your open hg38 files${leftOut(files)}`;
}

export function leftOut(files: FileImport[]): string {
  const { length } = hg38Files(files).unread;
  return length > 0 ? `, without ${length} that ${length === 1 ? 'is' : 'are'} not fully loaded` : '';
}
