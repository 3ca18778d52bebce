import type { ManagedFileType } from '#shared/enumerations';

/** A file that a user or an organisation keeps on the server: a report template or a capture target. */
export interface ManagedFile {
  id: string;
  originalFilename?: string;
  displayName?: string;
  fileType: ManagedFileType;
  sizeBytes: number;
  uploadedAt: string;
  /** How many samples have it as their target region. */
  sampleCount?: number;
  inactive?: boolean;
  comment?: string;
}

/** For the question before a deletion. Empty where no sample has the file. */
export function useText({ sampleCount = 0 }: ManagedFile): string {
  if (sampleCount === 0) return '';
  const samples = sampleCount === 1 ? '1 sample uses' : `${sampleCount.toLocaleString('en')} samples use`;
  return `${samples} it as target region, and will keep only its name.`;
}

export function shownName({ displayName, originalFilename }: ManagedFile): string {
  return displayName ?? originalFilename ?? '';
}
